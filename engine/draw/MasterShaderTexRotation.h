#pragma once

#include <string>

#include "engine/draw/Material.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Turns the picture of its object for ever, through a property of its material. Promised to other programs.
class MasterShaderTexRotation : public Component {
public:
    static auto Fields() {
        return Members<&MasterShaderTexRotation::RotationSpeed, &MasterShaderTexRotation::propertyName>();
    }

    Vec2 RotationSpeed;  // its x, a second
    std::string propertyName;

    void FirstFrame() override;
    void EveryFrame() override;

private:
    std::shared_ptr<Material> ImageMaterial;
};

}  // namespace Engine
