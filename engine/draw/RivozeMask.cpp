/*
 * Sets up materials so that one picture marks an area in the stencil buffer and others show only
 * inside or outside it. A mode is turned into a comparison and an operation, and these are stored
 * in the material as floats beside the layer. Reading them back checks each number against the
 * names of its enumeration.
 */
#include "engine/draw/RivozeMask.h"

#include <stdexcept>
#include <string>

namespace Core::Renderer {
namespace {

template <class E>
[[noreturn]] void FailFor(const char* parameter, E value) {
    throw std::out_of_range(std::string(parameter) + ": " + std::to_string(static_cast<int>(value)));
}

}  // namespace

std::shared_ptr<Engine::Material> RivozeMask::CreateMaterialWithMask(RivozeShader shader,
                                                                     RivozeMaskLayer layer,
                                                                     RivozeMaskMode mode) {
    // The material is new for each caller, so changing its mask touches no other.
    const auto material = std::make_shared<Material>(*FindRivozeShader(shader));
    SetMaterialMaskLayer(*material, layer);
    SetMaterialMaskMode(*material, mode);
    return material;
}

const Engine::Shader* RivozeMask::FindRivozeShader(RivozeShader shader) {
    switch (shader) {
        case RivozeShader::Sprite: return Engine::Shader::Find(RivozeShaderConstants::SpriteShaderName);
        case RivozeShader::Mesh: return Engine::Shader::Find(RivozeShaderConstants::MeshShaderName);
    }
    // Reached only by a number cast to the enumeration that has no enumerator. FailFor never
    // returns, so no value is missing here.
    FailFor("shader", shader);
}

void RivozeMask::SetMaterialMaskLayer(Material& material, RivozeMaskLayer layer) {
    // The layers are single bits up to 128, which a float holds exactly.
    material.SetFloat(RivozeShaderConstants::StencilBit, static_cast<float>(layer));
}

std::optional<RivozeMaskLayer> RivozeMask::GetMaterialMaskLayer(const Material& material) {
    const auto layer =
        static_cast<RivozeMaskLayer>(static_cast<int>(material.GetFloat(RivozeShaderConstants::StencilBit)));
    // A number without a name gives nothing, while 0 gives the layer None, which is a value.
    return Engine::NameOf(layer).empty() ? std::nullopt : std::optional(layer);
}

std::pair<StencilComparison, StencilOperation> RivozeMask::GetMaskModeProps(RivozeMaskMode mode) {
    switch (mode) {
        case RivozeMaskMode::None: return {StencilComparison::Always, StencilOperation::Keep};
        // The mask itself passes everywhere and writes its reference value; the two modes below
        // compare with that value and leave it as it is.
        case RivozeMaskMode::ApplyMask: return {StencilComparison::Always, StencilOperation::Replace};
        case RivozeMaskMode::VisibleInsideMask: return {StencilComparison::Equal, StencilOperation::Keep};
        case RivozeMaskMode::VisibleOutsideMask: return {StencilComparison::NotEqual, StencilOperation::Keep};
    }
    FailFor("mode", mode);
}

void RivozeMask::SetMaterialMaskMode(Material& material, RivozeMaskMode mode) {
    // Comes first, as it throws for an unknown mode, and the material is then still unchanged.
    // VisibleInsideMask, for one, stores 2 as mode, 3 as comparison and 0 as operation.
    const auto [comparison, operation] = GetMaskModeProps(mode);
    material.SetFloat(RivozeShaderConstants::StencilMode, static_cast<float>(mode));
    material.SetFloat(RivozeShaderConstants::StencilComp, static_cast<float>(comparison));
    material.SetFloat(RivozeShaderConstants::StencilPass, static_cast<float>(operation));
}

std::tuple<std::optional<RivozeMaskMode>, std::optional<StencilComparison>, std::optional<StencilOperation>>
RivozeMask::GetMaterialMaskModeProps(const Material& material) {
    // Each is read on its own, so one may be missing while the others are there.
    return {GetEnumFromMaterial<RivozeMaskMode>(material, RivozeShaderConstants::StencilMode),
            GetEnumFromMaterial<StencilComparison>(material, RivozeShaderConstants::StencilComp),
            GetEnumFromMaterial<StencilOperation>(material, RivozeShaderConstants::StencilPass)};
}

}  // namespace Core::Renderer
