#pragma once

#include <optional>

#include "backend/Service.h"
#include "backend/live/Catalogue.h"

// What the shop may still sell to a player.
namespace Backend::Sales {

// A timed offer is sold for a while after its end, as nobody is sent away who has tapped in time.
std::optional<TimeSpanOfDates> SpanOf(const Weekly& weekly, Engine::DateTime now);

// Of what has a rule, the player buys one: of all starter packs, and of each weekend's sale. Of what is
// limited they buy as many as there are.
bool IsSoldOut(const Call& call, const CatalogueProduct& product, Engine::DateTime now);
int SupplyOf(const Call& call, const CatalogueProduct& product);

// The pass of this season is the player's.
bool HasSeasonPass(const Call& call, Engine::DateTime now);

}  // namespace Backend::Sales
