#pragma once

#include <cstdint>
#include <string_view>

#include "engine/core/Random.h"
#include "rules/events/EventCalendar.h"

namespace Rules {

// Bots that compete with players in an event. Nothing of them is remembered: whoever asks again, on whatever
// day, finds them where they were. Each plays once a day, at an hour of its own, so that somebody sleeps and
// somebody catches up on the last evening; no score ever falls.
class ContestBots {
public:
    // Those of one group, by its name, "league-75-3-2". The last seat is the best bot's, who ends with about
    // as many points as this.
    ContestBots(std::string_view group, int seats, int bestScore, const EventRun& run);

    int Score(int seat, Engine::DateTime now) const;
    // Who sits there, of so many people. Each comes once, as far as there are enough.
    std::size_t Person(int seat, std::size_t people) const;

private:
    Engine::Random DrawFor(int seat) const;

    std::uint64_t seed;
    int seats, bestScore;
    EventRun run;
};

}  // namespace Rules
