#pragma once

#include "engine/animation/Timeline.h"

namespace Engine {

// Lets buttons and clips elsewhere hold a timeline and let it go on. Promised to other programs.
class TimelineController : public Component {
public:
    static auto Fields() { return Members<&TimelineController::timeline>(); }
    static auto Operations() {
        return Members<&TimelineController::TimelinePause, &TimelineController::TimelinePlay>();
    }

    void TimelinePause() { timeline->Pause(); }
    void TimelinePlay() { timeline->Play(); }

private:
    Handle<Timeline> timeline;
};

}  // namespace Engine
