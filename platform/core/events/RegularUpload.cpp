/*
 * Checks on every frame whether the interval has passed and uploads if so. Going to the background
 * uploads at once, and coming back starts a whole new interval.
 */
#include "platform/core/events/RegularUpload.h"

#include "engine/core/Clock.h"
#include "platform/core/events/PlatformApplicationEvents.h"

namespace Vuderaz::Platform {

RegularUpload::RegularUpload(PlatformApplicationEvents& events, Interval interval,
                             std::function<void()> upload)
    : events(events),
      interval(std::move(interval)),
      upload(std::move(upload)),
      frames(events.OnApplicationUpdate.Subscribe([this] { EveryFrame(); })),
      leaving(events.ApplicationEnteredBackground.Subscribe([this] { this->upload(); })),
      returning(events.ApplicationEnteredForeground.Subscribe([this] { BeginInterval(); })) {
    BeginInterval();
}

void RegularUpload::Dispose() {
    events.OnApplicationUpdate.Unsubscribe(frames);
    events.ApplicationEnteredBackground.Unsubscribe(leaving);
    events.ApplicationEnteredForeground.Unsubscribe(returning);
}

// Game time would stand still while the game does.
void RegularUpload::BeginInterval() { due = Engine::Clock::Current().Stopwatch() + interval(); }

void RegularUpload::EveryFrame() {
    if (Engine::Clock::Current().Stopwatch() < due) return;
    // Counts from now, not from the missed moment: due at 60 s but reached at 95 s, a 30 s
    // interval uploads once and is next due at 125 s. Moved before the upload, so one that throws
    // isn't repeated on the next frame.
    BeginInterval();
    upload();
}

}  // namespace Vuderaz::Platform
