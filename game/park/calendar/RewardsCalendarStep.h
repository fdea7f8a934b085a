#pragma once

#include "game/park/HomeStep.h"
#include "game/park/calendar/RewardsCalendar.h"

namespace Game {

// Once a day the calendar opens by itself.
class RewardsCalendarStep : public HomeStep {
public:
    static auto Fields() { return Engine::Members<>(); }

    bool IsDue() const override { return RewardsCalendar::Instance().IsDue(); }
    Engine::Routine Show() override { return ShowDialog("park/calendar/Calendar"); }
    bool GoesByLevel() const override { return true; }
    // Tomorrow it is gone.
    bool MustBeSeen() const override { return IsDue(); }
};

}  // namespace Game
