#pragma once

#include "rules/Parks.h"

namespace Rules {

// Whether nothing is left to build for somebody who has come to this park. Coins have no use from then on, so
// nothing brings or sells them: levels and bins pay none, and nobody bets.
inline bool IsAllBuilt(int park, const Parks& parks) { return park < 0 || park >= parks.Count(); }

}  // namespace Rules
