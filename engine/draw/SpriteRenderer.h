#pragma once

#include <optional>

#include "engine/core/Name.h"
#include "engine/draw/Material.h"
#include "engine/draw/Stage.h"
#include "engine/scene/Looks.h"

namespace Engine {

// Shows a picture at its object's place in the world, as large as it was drawn or stretched to a size.
class SpriteRenderer : public Drawable, public HasColor, public HasSprite, public HasMaterial {
public:
    static auto Fields() {
        return Drawable::Fields() +
               Members<&SpriteRenderer::sprite, &SpriteRenderer::color, &SpriteRenderer::flipX,
                       &SpriteRenderer::flipY, &SpriteRenderer::size, &SpriteRenderer::mask,
                       &SpriteRenderer::additive>();
    }

    Name sprite;
    Color color;
    bool flipX = false, flipY = false;
    // In units of the world. A picture with borders keeps them.
    std::optional<Vec2> size;
    DrawList::Mask mask;
    bool additive = false;

    Color GetColor() const override { return color; }
    void SetColor(Color newColor) override { color = newColor; }
    void SetSprite(Name newSprite) override { sprite = newSprite; }

    const std::shared_ptr<Material>& GetMaterial() const override { return material; }
    void SetMaterial(std::shared_ptr<Material> newMaterial) override { material = std::move(newMaterial); }

    // What it covers, in its object's own space.
    Rect Bounds() const;
    void Draw(DrawList& list) const override;

private:
    void DrawPicture(DrawList& list) const;

    std::shared_ptr<Material> material;
};

}  // namespace Engine
