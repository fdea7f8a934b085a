#include "rules/Rulebook.h"

#include "rules/Tables.h"

namespace Rules {

Rulebook::Rulebook()
    : ticketPrices(LoadTable<TicketPrices>("TicketPrices")),
      starProgression(LoadTable<StarProgressionInfo>("StarProgressionTrailInfo")),
      powerUpTickets(WeightedChance::Load("PowerUpTickets")),
      featureUnlocks(LoadTable<FeatureUnlocks>("FeatureUnlockInfo")) {}

}  // namespace Rules
