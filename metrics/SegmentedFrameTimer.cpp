#include "metrics/SegmentedFrameTimer.h"

#include <utility>

#include "engine/frame/FrameLoop.h"

namespace Vuderaz::Graphics {
namespace {

constexpr const char* stepName = "frame timer";

}  // namespace

SegmentedFrameTimer::SegmentedFrameTimer(Stopwatch stopwatch, std::function<void()> frameBegan)
    : now(std::move(stopwatch)),
      onFrame(std::move(frameBegan)) {
    using namespace Engine;
    FrameLoop& frame = FrameLoop::Current();
    // The frame's first phase waits for the display.
    frame.AddBefore(Phase::time, {stepName, [this] { workEnd = now(); }, {}});
    frame.AddAfter(Phase::time, {stepName, [this] { BeginFrame(); }, {}});
    frame.AddBefore(Phase::draw, {stepName, [this] { renderBegin = now(); }, {}});
    frame.AddAfter(Phase::draw, {stepName, [this] { renderEnd = now(); }, {}});
}

SegmentedFrameTimer::~SegmentedFrameTimer() { Engine::FrameLoop::Current().Remove(stepName); }

void SegmentedFrameTimer::BeginFrame() {
    const double began = std::exchange(begin, now());
    last.update = renderBegin - updateBegin;
    last.render = renderEnd - renderBegin;
    last.other = (updateBegin - began) + (workEnd - renderEnd);
    last.idle = (begin - began) - (workEnd - began);
    onFrame();
    updateBegin = now();
}

}  // namespace Vuderaz::Graphics
