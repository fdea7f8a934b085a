#pragma once

#include <string_view>
#include <vector>

#include "game/store/StoreProduct.h"

namespace Game {

// What is on sale now in a section of the shop: bundles from the dearest down, tickets and coins from the
// cheapest up.
std::vector<StoreProduct> ProductsIn(std::string_view section);
// Those that help a player who can't pay for more moves, from the cheapest up.
std::vector<StoreProduct> ProductsForLostLevels();
// Coins are of no use to whoever has built everything, and so is what holds some.
bool IsOfUse(const Vuderaz::Platform::Store::Product& product);

}  // namespace Game
