/*
 * Finds shaders by name and turns a material's numbers into what the draw list understands. Mask
 * makes a way of masking out of three floats, and Turn moves vertices that already lie in the
 * list. Draw sets the mask before pictures are added and turns them afterwards.
 */
#include "engine/draw/Material.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/RivozeMask.h"

namespace Engine {

using Core::Renderer::RivozeShaderConstants;

const Shader* Shader::Find(std::string_view name) {
    static const std::array all{Shader{RivozeShaderConstants::SpriteShaderName},
                                Shader{RivozeShaderConstants::MeshShaderName}};
    const auto found = std::ranges::find(all, Name(name), &Shader::name);
    return found == all.end() ? nullptr : &*found;
}

float Material::GetFloat(std::int32_t property) const {
    const float* value = floats.Find(property);
    return value ? *value : 0;
}

Material::Vector Material::GetVector(std::int32_t property) const {
    const Vector* value = vectors.Find(property);
    return value ? *value : Vector();
}

std::optional<DrawList::Mask> Material::Mask() const {
    using Mode = DrawList::Mask::Mode;
    const auto layer = static_cast<std::uint8_t>(GetFloat(RivozeShaderConstants::StencilBit));
    const auto comparison = static_cast<Core::Renderer::StencilComparison>(
        static_cast<int>(GetFloat(RivozeShaderConstants::StencilComp)));
    const auto pass = static_cast<Core::Renderer::StencilOperation>(
        static_cast<int>(GetFloat(RivozeShaderConstants::StencilPass)));
    using enum Core::Renderer::StencilComparison;
    // The comparison goes first: with Equal the picture is drawn inside, even if its pass is
    // Replace. With none of the three, Draw leaves the mask around it in force.
    if (comparison == Equal) return DrawList::Mask{Mode::Inside, layer};
    if (comparison == NotEqual) return DrawList::Mask{Mode::Outside, layer};
    if (pass == Core::Renderer::StencilOperation::Replace) return DrawList::Mask{Mode::Apply, layer};
    return std::nullopt;
}

void Material::Turn(std::span<DrawList::Vertex> picture) const {
    static const std::int32_t property = PropertyId("_TexRotation");
    const float angle = GetVector(property)[0] * pi / 180;
    if (angle == 0 || picture.empty()) return;
    // These are copies of the outermost vertices, so the middle holds still while the loop moves
    // the picture.
    const auto [left, right] = std::ranges::minmax(picture, {}, &DrawList::Vertex::x);
    const auto [bottom, top] = std::ranges::minmax(picture, {}, &DrawList::Vertex::y);
    const Vec2 middle{(left.x + right.x) / 2, (bottom.y + top.y) / 2};
    const float cosine = std::cos(angle), sine = std::sin(angle);
    for (DrawList::Vertex& vertex : picture) {
        const Vec2 from{vertex.x - middle.x, vertex.y - middle.y};
        // `from` keeps the old place, as x changes before y is worked out. At 90 degrees, a corner
        // 1 to the right of the middle goes to 1 above it.
        vertex.x = middle.x + from.x * cosine - from.y * sine;
        vertex.y = middle.y + from.x * sine + from.y * cosine;
    }
}

}  // namespace Engine
