/*
 * Writes an angle taken from the clock into the material of its object's picture, which the first
 * frame finds or, if there is none, makes.
 */
#include "engine/draw/MasterShaderTexRotation.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/draw/RivozeMask.h"

namespace Engine {

void MasterShaderTexRotation::FirstFrame() {
    HasMaterial* const image = Object().Get<HasMaterial>();
    if (!image) return;
    if (!image->GetMaterial()) {
        const Shader* shader = Shader::Find(Core::Renderer::RivozeShaderConstants::SpriteShaderName);
        image->SetMaterial(std::make_shared<Material>(*shader));
    }
    ImageMaterial = image->GetMaterial();
}

void MasterShaderTexRotation::EveryFrame() {
    if (!ImageMaterial || propertyName.empty()) return;
    const double turned = RotationSpeed.x * Clock::Current().ScaledSeconds();
    // Reduced as a double, so that a long run doesn't coarsen the float; floor keeps it from 0 to
    // 180 backwards too: -10 becomes 170.
    const auto rest = static_cast<float>(turned - std::floor(turned / 180) * 180);
    ImageMaterial->SetVector(Material::PropertyId(propertyName), {rest, 0, 0, 0});
}

}  // namespace Engine
