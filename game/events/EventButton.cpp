#include "game/events/EventButton.h"

#include "engine/ui/motion/Motion.h"
#include "game/events/LiveEvents.h"

namespace Game {

LiveEvent& EventButton::Event() const { return LiveEvents::Find(event); }

void EventButton::EveryFrame() {
    const LiveEvent& source = Event();
    if (source.Run() != shownRun) {
        shownRun = source.Run();
        timer->Setup(source.EndsAt());
    }
    const std::string now = source.HasNews() ? "!" : source.Count() > 0 ? std::to_string(source.Count()) : "";
    if (now == shownCount) return;
    badge->SetActive(!now.empty());
    count->SetText(now);
    if (shownCount && !now.empty()) Engine::Motion::Pop(*badge);
    shownCount = now;
}

void EventButtons::FirstFrame() {
    buttons = Object().GetAllInChildren<EventButton>(true);
    LiveEvents::Refresh();
}

void EventButtons::EveryFrame() {
    bool hasOneEnded = false;
    for (EventButton* button : buttons) {
        const bool isOn = button->Event().IsOn();
        hasOneEnded = hasOneEnded || (button->Object().IsActiveSelf() && !isOn);
        if (button->Object().IsActiveSelf() != isOn) button->Object().SetActive(isOn);
    }
    if (hasOneEnded) LiveEvents::Refresh();
}

}  // namespace Game
