#pragma once

#include <cmath>
#include <functional>

namespace Vuderaz::Graphics {

// Where the time of a frame went, in seconds.
struct FrameTimes {
    double update = NAN;  // the game itself
    double render = NAN;  // drawing
    double other = NAN;   // what the runtime does around both
    double idle = NAN;    // waiting until the display had shown the last picture

    double Work() const { return update + render + other; }
};

// Stands between the phases of each frame and looks at a stopwatch.
class SegmentedFrameTimer {
public:
    // Tells how many seconds have passed since any moment.
    using Stopwatch = std::function<double()>;

    // `onFrame` is called in every frame before the game does anything, when the times of the last one are
    // known. What it takes counts as "other".
    SegmentedFrameTimer(Stopwatch now, std::function<void()> onFrame);
    ~SegmentedFrameTimer();
    SegmentedFrameTimer(const SegmentedFrameTimer&) = delete;
    SegmentedFrameTimer& operator=(const SegmentedFrameTimer&) = delete;

    // Of the last whole frame. There are none before that.
    const FrameTimes& Last() const { return last; }

private:
    void BeginFrame();

    Stopwatch now;
    std::function<void()> onFrame;
    FrameTimes last;
    // Of the frame under way.
    double begin = NAN, updateBegin = NAN, renderBegin = NAN, renderEnd = NAN, workEnd = NAN;
};

}  // namespace Vuderaz::Graphics
