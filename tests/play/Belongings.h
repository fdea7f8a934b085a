#pragma once

#include <iosfwd>
#include <map>

#include "protocol/reward.pb.h"

namespace Game {

// How much a player has of all that can be counted: coins, tickets, boosters, power-ups.
class Belongings {
public:
    // As this device knows it, with all that home has yet to show.
    static Belongings Now();

    // Chests are opened. What can't be counted, such as a time in which something is free, is left out.
    Belongings& operator+=(const protos::PlayerAward& award);
    Belongings& operator+=(const Belongings& other);
    Belongings& operator-=(const Belongings& other);
    int Of(protos::AwardType kind) const { return counts.at(kind); }

    friend bool operator==(const Belongings&, const Belongings&) = default;
    friend std::ostream& operator<<(std::ostream& out, const Belongings& own);

private:
    std::map<protos::AwardType, int> counts;
};

}  // namespace Game
