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
    if (source.Count() == shownCount) return;
    const bool isNews = shownCount >= 0 && source.Count() > shownCount;
    shownCount = source.Count();
    badge->SetActive(shownCount > 0);
    count->SetText(std::to_string(shownCount));
    if (isNews) Engine::Motion::Pop(*badge);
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
