#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <tuple>
#include <utility>

#include "engine/core/EnumNames.h"
#include "engine/draw/Material.h"

namespace Core::Renderer {

// The shaders of pictures and plain meshes, and the properties by which they mask.
struct RivozeShaderConstants {
    static constexpr const char* SpriteShaderName = "Mer Row/Sprite";
    static constexpr const char* MeshShaderName = "Mer Row/Mesh (Unlit)";

    static inline const std::int32_t StencilBit = Engine::Material::PropertyId("_StencilBit");
    static inline const std::int32_t StencilMode = Engine::Material::PropertyId("_StencilMode");
    static inline const std::int32_t StencilComp = Engine::Material::PropertyId("_StencilComp");
    static inline const std::int32_t StencilPass = Engine::Material::PropertyId("_StencilPass");
};

enum class RivozeShader { Sprite, Mesh };
enum class RivozeMaskLayer { None = 0, Match3 = 128, Overlay = 64, Dodizo = 32 };
enum class RivozeMaskMode { None, ApplyMask, VisibleInsideMask, VisibleOutsideMask };

enum class StencilComparison {
    Disabled,
    Never,
    Less,
    Equal,
    LessEqual,
    Greater,
    NotEqual,
    GreaterEqual,
    Always
};
enum class StencilOperation {
    Keep,
    Zero,
    Replace,
    IncrementSaturate,
    DecrementSaturate,
    Invert,
    IncrementWrap,
    DecrementWrap
};

// Makes one picture a mask and keeps others within or outside it, through their materials. A value that no
// enumerator has throws std::out_of_range. Promised to other programs.
struct RivozeMask {
    using Material = Engine::Material;

    static std::shared_ptr<Material> CreateMaterialWithMask(RivozeShader shader, RivozeMaskLayer layer,
                                                            RivozeMaskMode mode);
    // None if there is none of its name.
    static const Engine::Shader* FindRivozeShader(RivozeShader shader);

    static void SetMaterialMaskLayer(Material& material, RivozeMaskLayer layer);
    static std::optional<RivozeMaskLayer> GetMaterialMaskLayer(const Material& material);

    static void SetMaterialMaskMode(Material& material, RivozeMaskMode mode);
    static std::pair<StencilComparison, StencilOperation> GetMaskModeProps(RivozeMaskMode mode);
    static std::tuple<std::optional<RivozeMaskMode>, std::optional<StencilComparison>,
                      std::optional<StencilOperation>>
    GetMaterialMaskModeProps(const Material& material);

    // None if the material lacks the property, or it holds no value of the enumeration.
    template <class TEnum>
    static std::optional<TEnum> GetEnumFromMaterial(const Material& material, std::int32_t propertyId) {
        if (!material.HasFloat(propertyId)) return std::nullopt;
        const auto value = static_cast<TEnum>(static_cast<int>(material.GetFloat(propertyId)));
        return Engine::NameOf(value).empty() ? std::nullopt : std::optional(value);
    }
};

}  // namespace Core::Renderer
