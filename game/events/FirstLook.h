#pragma once

#include "game/events/LiveEvents.h"
#include "game/park/HomeStep.h"

namespace Game {

// An event that the player has never seen opens by itself, once. Its dialog tells what it is about.
class FirstLook : public HomeStep {
public:
    bool IsDue() const override { return Find(); }
    Engine::Routine Show() override {
        const std::string dialog = Find()->FirstLook();
        co_await ShowDialog(dialog);
    }
    bool IsInvitation() const override { return true; }
    bool GoesByLevel() const override { return true; }

private:
    static const LiveEvent* Find() {
        for (const LiveEvent* event : LiveEvents::All()) {
            if (event->IsOn() && !event->FirstLook().empty()) return event;
        }
        return nullptr;
    }
};

}  // namespace Game
