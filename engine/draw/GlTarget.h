#pragma once

#include <utility>

#include "engine/core/Math.h"

namespace Engine {

// A texture that is drawn into instead of the screen.
class GlTarget {
public:
    GlTarget() = default;
    GlTarget(GlTarget&& other) noexcept { std::swap(numbers, other.numbers); }
    GlTarget& operator=(GlTarget&& other) noexcept {
        std::swap(numbers, other.numbers);
        return *this;
    }
    ~GlTarget();

    // Makes it this large. False if it was before.
    bool Fit(Vec2 size);

    unsigned Texture() const { return numbers.texture; }
    unsigned Frame() const { return numbers.frame; }
    int Width() const { return numbers.width; }
    int Height() const { return numbers.height; }
    Vec2 Size() const { return {static_cast<float>(numbers.width), static_cast<float>(numbers.height)}; }

private:
    struct Numbers {
        int width = 0, height = 0;
        unsigned texture = 0, frame = 0;
    } numbers;
};

}  // namespace Engine
