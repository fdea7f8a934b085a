#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

#include "engine/core/Name.h"
#include "engine/core/OrderedMap.h"
#include "engine/draw/DrawList.h"

namespace Engine {

// A way to draw pictures that a material can be made of.
struct Shader {
    Name name;

    // None of that name: none.
    static const Shader* Find(std::string_view name);
};

// Numbers by name that say how pictures are drawn. All pictures that share a material change with it.
//
// These have an effect: "_StencilBit", "_StencilComp" and "_StencilPass" make a picture a mask or keep it
// within or outside one, and the vector "_TexRotation" turns it about its middle, by its first number in
// degrees.
class Material {
public:
    using Vector = std::array<float, 4>;

    explicit Material(const Shader& shader) : shader(&shader) {}

    const Shader& GetShader() const { return *shader; }

    // Names are asked for once and then go by number.
    static std::int32_t PropertyId(Name name) { return static_cast<std::int32_t>(name.Number()); }
    bool HasFloat(std::int32_t property) const { return floats.Contains(property); }
    // 0 if it has none.
    float GetFloat(std::int32_t property) const;
    void SetFloat(std::int32_t property, float value) { floats.Set(property, value); }
    Vector GetVector(std::int32_t property) const;
    void SetVector(std::int32_t property, Vector value) { vectors.Set(property, value); }

    // Draws what `add` adds to the list in this way.
    template <class Add>
    void Draw(DrawList& list, Add&& add) const {
        const DrawList::Mask around = list.CurrentMask();
        if (const auto mask = Mask()) list.SetMask(*mask);
        const std::size_t first = list.Vertices().size();
        add();
        Turn(list.VerticesFrom(first));
        list.SetMask(around);
    }

private:
    std::optional<DrawList::Mask> Mask() const;
    void Turn(std::span<DrawList::Vertex> picture) const;

    const Shader* shader;
    OrderedMap<std::int32_t, float> floats;
    OrderedMap<std::int32_t, Vector> vectors;
};

// What shows a picture can have a material of its own, or share one.
class HasMaterial {
public:
    virtual ~HasMaterial() = default;
    virtual const std::shared_ptr<Material>& GetMaterial() const = 0;
    virtual void SetMaterial(std::shared_ptr<Material> newMaterial) = 0;
};

}  // namespace Engine
