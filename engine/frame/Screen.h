#pragma once

#include <algorithm>

#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/core/Service.h"

namespace Engine {

// The surface that the game is shown on, in pixels. Pictures and layouts are drawn for a width of 1080 and
// grow or shrink with the smaller side, so that nothing is ever cut off.
class Screen : public Service<Screen> {
public:
    static constexpr Vec2 reference{1080, 1920};

    explicit Screen(Vec2 size = reference) : size(size), safeArea{0, 0, size.x, size.y} {}

    Vec2 Size() const { return size; }
    // Free of notches and rounded corners.
    Rect SafeArea() const { return safeArea; }
    // Pixels for one unit of the layouts.
    float Scale() const { return std::min(size.x / reference.x, size.y / reference.y); }

    void Resize(Vec2 newSize) { Resize(newSize, {0, 0, newSize.x, newSize.y}); }
    void Resize(Vec2 newSize, Rect newSafeArea) {
        if (newSize == size && newSafeArea == safeArea) return;
        size = newSize;
        safeArea = newSafeArea;
        resized();
    }

    Event<> resized;

    // Not as long as its window still opens.
    bool isSeen = true;

    // Frames a second that the game asks for. A window keeps to it as far as it can.
    int targetFrameRate = 60;

private:
    Vec2 size;
    Rect safeArea;
};

}  // namespace Engine
