#pragma once

#include <vector>

#include "engine/animation/Tweens.h"
#include "engine/core/Name.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// What stays in the light when all else is dark.
struct Lit {
    Lit() = default;
    Lit(SceneObject& thing) : things{thing} {}
    Lit(std::vector<Rect> windows) : windows(std::move(windows)) {}
    Lit(std::vector<Handle<SceneObject>> things) : things(std::move(things)) {}

    // All of it, as areas of the world.
    std::vector<Rect> Areas() const;

    // Areas of the world through which one sees what lies behind. Where they touch, they join.
    std::vector<Rect> windows;
    // Buttons, bars and other things on canvases: each lies above the dark, wherever it moves.
    std::vector<Handle<SceneObject>> things;
};

// Darkens its rectangle but for what stays in the light, which the player sees and touches as ever.
class Spotlight : public Graphic {
public:
    static auto Fields() {
        using Self = Spotlight;
        return Graphic::Fields() +
               Members<&Self::color, &Self::shape, &Self::borderScale, &Self::glow, &Self::glowColor>();
    }
    Spotlight() { takesHits = true; }

    // All gets dark but for this, and nothing else can be touched.
    void Darken(Lit newLit);
    // Until then. Whoever lets it take hits nevertheless keeps fingers off everything.
    void Lighten();
    // For one that is dark from the beginning.
    void LookAt(Lit newLit) { lit = std::move(newLit); }
    const Lit& GetLit() const { return lit; }

    Color GetColor() const override { return color; }
    void SetColor(Color newColor) override { color = newColor; }

    bool IsHit(Vec2 point) const override;
    void Draw(const Brush& brush) const override;

private:
    void Fade(float opacity);
    void DrawWindows(const Brush& brush) const;
    void DrawThing(const SceneObject& thing, const Brush& brush) const;

    Color color{0, 0, 0, 0.66f};
    Name shape;  // of a window: a picture that stretches
    float borderScale = 1;
    // Behind each thing in the light, if wanted.
    Name glow;
    Color glowColor;

    Lit lit;
    bool isDark = true;
    TweenId fade;
};

}  // namespace Engine
