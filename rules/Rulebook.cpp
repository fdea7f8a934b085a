/*
 * Loads six of the rulebook's tables by name, while its other members construct themselves.
 * Members are made in the order of their declaration, whatever the order written here.
 */
#include "rules/Rulebook.h"

#include "rules/Tables.h"

namespace Rules {

Rulebook::Rulebook()
    : newPlayer(LoadTable<NewPlayer>("NewPlayer")),
      ticketPrices(LoadTable<TicketPrices>("TicketPrices")),
      starProgression(LoadTable<StarProgressionInfo>("StarProgressionTrailInfo")),
      powerUpTickets(WeightedChance::Load("PowerUpTickets")),
      featureUnlocks(LoadTable<FeatureUnlocks>("FeatureUnlockInfo")),
      storeBonus(LoadTable<StoreBonus>("StoreBonus")) {}

}  // namespace Rules
