#pragma once

#include "engine/ui/Graphic.h"

namespace Game {

// Light that goes out to all sides from the middle of its rectangle. One ray is drawn and laid round, so that
// it can be fine and fill a screen.
class Rays : public Engine::Graphic {
public:
    static auto Fields() {
        return Graphic::Fields() + Engine::Members<&Rays::ray, &Rays::count, &Rays::color, &Rays::additive>();
    }

    Engine::Color GetColor() const override { return color; }
    void SetColor(Engine::Color newColor) override { color = newColor; }

    void Draw(const Engine::Brush& brush) const override;

private:
    Engine::Name ray;  // from the middle to the right
    int count = 12;
    Engine::Color color;
    bool additive = true;
};

}  // namespace Game
