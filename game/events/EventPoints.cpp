#include "game/events/EventPoints.h"

#include <algorithm>

#include "engine/ui/motion/AwardFlight.h"
#include "game/events/LiveEvents.h"
#include "game/park/gains/GainTarget.h"

namespace Game {

namespace {

bool HasNews(const LiveEvent* event) {
    if (!event->IsOn() || event->NewPoints() == 0) return false;
    const GainTarget* button = GainTarget::For(event->Feature());
    return !button || !button->onTheirWay.contains(event->Feature());
}

}  // namespace

bool EventPoints::IsDue() const { return std::ranges::any_of(LiveEvents::All(), HasNews); }

Engine::Routine EventPoints::Show() {
    for (LiveEvent* event : LiveEvents::All()) {
        if (HasNews(event)) LetFly(*event);
    }
    co_return;
}

void EventPoints::LetFly(LiveEvent& event) const {
    const Engine::Handle<GainTarget> button(GainTarget::For(event.Feature()));
    // A total may have fallen, and a new event's button comes with the next frame.
    if (!button || event.NewPoints() < 0) return event.ShowAtHome();
    constexpr int most = 5;
    button->onTheirWay.insert(event.Feature());
    const auto landed = [button, &event](int count) {
        if (count > 1) return;
        event.ShowAtHome();
        if (button) button->onTheirWay.erase(event.Feature());
    };
    Engine::AwardFlight::Launch(event.PictureOfPoints(), Object().Position(), button->Object(),
                                std::min(event.NewPoints(), most), landed);
}

}  // namespace Game
