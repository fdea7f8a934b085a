/*
 * Puts copies of the whole frame, without drawing, ahead of the real one, and takes them out again
 * by their shared name. The copies are made once, so steps added later run only once a picture.
 */
#include "engine/frame/QuickFrames.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/frame/FrameLoop.h"

namespace Engine {
namespace {

constexpr const char* stepName = "quick frames";

}  // namespace

QuickFrames::QuickFrames(int framesAPicture) {
    FrameLoop& loop = FrameLoop::Current();
    // This has to come before the frame is copied, as each copy needs its own skip of the clock.
    loop.AddBefore("clock", {stepName, [] { Clock::Current().SkipToNextFrame(); }, {}});
    std::vector<FrameStep> frame = loop.Phases();
    std::erase_if(frame, [](const FrameStep& phase) { return phase.name == Phase::draw; });
    // What comes before the clock waits for the display.
    std::vector<FrameStep>& time = std::ranges::find(frame, Phase::time, &FrameStep::name)->steps;
    time.erase(time.begin(), std::ranges::find(time, stepName, &FrameStep::name));
    const FrameStep unseen{stepName, {}, std::move(frame)};
    // With 8 frames a picture, 7 unseen ones precede the one that is drawn. The number must be at
    // least 1.
    loop.AddBefore(Phase::time, {stepName, {}, std::vector<FrameStep>(framesAPicture - 1, unseen)});
}

QuickFrames::~QuickFrames() { FrameLoop::Current().Remove(stepName); }

}  // namespace Engine
