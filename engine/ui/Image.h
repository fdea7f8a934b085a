#pragma once

#include <utility>

#include "engine/core/Name.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Material.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// A picture that fills its rectangle. One with borders keeps them and stretches between them; without a
// picture the rectangle is plain.
class Image : public Graphic, public HasSprite, public HasMaterial, public HasContentSize {
public:
    static auto Fields() {
        return Graphic::Fields() +
               Members<&Image::sprite, &Image::color, &Image::additive, &Image::keepsShape,
                       &Image::borderScale, &Image::fill, &Image::amount>();
    }

    // How it is cut when `amount` is less than 1.
    enum class Fill {
        Whole,  // not at all
        FromLeft,
        FromRight,
        FromBottom,
        FromTop,
        Clockwise,  // from the top
        CounterClockwise,
    };

    Name GetSprite() const { return sprite; }
    void SetSprite(Name newSprite) override;
    Color GetColor() const override { return color; }
    void SetColor(Color newColor) override { color = newColor; }
    float Amount() const { return amount; }
    void SetAmount(float share) { amount = Clamp01(share); }

    // Brightens instead of covering.
    bool additive = false;
    // Keeps the picture's proportions within the rectangle.
    bool keepsShape = false;
    // Of a picture's borders.
    float borderScale = 1;
    Fill fill = Fill::Whole;

    // The part of the picture that is seen, in shares from its lower left: a tile of a sheet. One beyond its
    // edge comes in again on the other side.
    Rect window{0, 0, 1, 1};

    // Shows another picture for a while, and all in another tint. An empty name leaves its own.
    void Wear(Name picture, Color tint) { worn = picture, wornTint = tint; }

    const std::shared_ptr<Material>& GetMaterial() const override { return material; }
    void SetMaterial(std::shared_ptr<Material> newMaterial) override { material = std::move(newMaterial); }

    float ContentWidth() const override;
    float ContentHeight(float width) const override;
    void Draw(const Brush& brush) const override;

private:
    void DrawPicture(const Brush& brush) const;
    // Where the picture lies in the object's space.
    Rect Area(const Sprite& picture) const;
    // The part that is seen of one that fills in a line.
    std::pair<Vec2, Vec2> FilledShare() const;
    void DrawPlain(const Brush& brush, Ink ink) const;
    void DrawSector(const Brush& brush, Rect area, const Sprite& picture, Ink ink) const;

    Name sprite;
    Color color;
    float amount = 1;
    Name worn;
    Color wornTint;
    std::shared_ptr<Material> material;
};

}  // namespace Engine
