#pragma once

#include <array>

#include "engine/ui/Graphic.h"
#include "metrics/SegmentedFrameTimer.h"

namespace Vuderaz::Graphics {

// The last frames side by side, each a bar as high as it took: the game at the bottom, then drawing, then the
// rest. The line is what a frame may take.
class FrameChart : public Engine::Graphic {
public:
    static auto Fields() {
        using Self = FrameChart;
        return Graphic::Fields() +
               Engine::Members<&Self::update, &Self::render, &Self::other, &Self::limit, &Self::longest>();
    }

    void Add(const FrameTimes& frame);
    void Draw(const Engine::Brush& brush) const override;

    Engine::Color GetColor() const override { return limit; }
    void SetColor(Engine::Color color) override { limit = color; }

private:
    Engine::Color update, render, other, limit;
    float longest = 0.034f;  // seconds, as high as the chart

    std::array<FrameTimes, 180> frames;
    std::size_t next = 0;
};

}  // namespace Vuderaz::Graphics
