#pragma once

#include "engine/ui/Graphic.h"

namespace Game {

// Stars side by side: those that are earned, and those still to come.
class StarRow : public Engine::UiPart, public Engine::HasContentSize {
public:
    static auto Fields() { return Engine::Members<&StarRow::count, &StarRow::earned, &StarRow::height>(); }

    void Show(int newEarned, int newCount);

    float ContentWidth() const override { return static_cast<float>(count) * height; }
    float ContentHeight(float) const override { return height; }
    void Draw(const Engine::Brush& brush) const override;

private:
    int count = 5, earned = 0;
    float height = 40;  // of a star
};

}  // namespace Game
