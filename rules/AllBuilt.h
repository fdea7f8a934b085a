#pragma once

#include "rules/Parks.h"

namespace Rules {

// Whether nothing is left to build for somebody who has come to this park. Coins have no use from then on, so
// nothing brings or sells them: levels and bins pay none, and bets are for points of the tournament.
inline bool IsAllBuilt(int park, const Parks& parks) { return park < 0 || park >= parks.Count(); }

// Prizes hold tickets in place of them: in tables of prizes 1000 coins are a won level, which costs half of
// the 100 tickets that are its price.
constexpr int coinsForATicket = 20;

}  // namespace Rules
