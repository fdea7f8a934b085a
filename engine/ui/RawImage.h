#pragma once

#include "engine/core/Name.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// A picture laid over its rectangle like wallpaper: it repeats, and can be moved along.
class RawImage : public Graphic, public HasSprite {
public:
    static auto Fields() {
        return Graphic::Fields() +
               Members<&RawImage::texture, &RawImage::color, &RawImage::offset, &RawImage::scale>();
    }

    void SetSprite(Name picture) override { texture = picture; }
    Color GetColor() const override { return color; }
    void SetColor(Color newColor) override { color = newColor; }

    // Which place of the picture lies in the lower left corner, and how many pictures fill the rectangle.
    Vec2 offset, scale{1, 1};

    void Draw(const Brush& brush) const override;

private:
    Name texture;
    Color color;
};

}  // namespace Engine
