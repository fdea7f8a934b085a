/*
 * Gives the coins for a level from an ascending table.
 */
#include "rules/CoinAwards.h"

#include "rules/Tables.h"

namespace Rules {

void CoinAwardInfo::Check() const {
    ExpectAtLeast(0, defaultCoins, "defaultCoins");
    ExpectAscending(coinAwards, &CoinAwardRecord::matchLevel, "coinAwards");
    ExpectAtLeast(0, coinAwards, &CoinAwardRecord::coins, "coinAwards: coins");
}

CoinAwards::CoinAwards() : CoinAwards(LoadTable<CoinAwardInfo>("CoinAwardInfo")) {}

// The last record whose matchLevel is reached counts; below the first one it is defaultCoins.
// Ascending order, which Check demands, makes this clear-cut.
int CoinAwards::GetCoinAward(int matchLevel) const {
    return ReachedValue(coinAwardInfo.coinAwards, &CoinAwardRecord::matchLevel, matchLevel,
                        &CoinAwardRecord::coins, coinAwardInfo.defaultCoins);
}

}  // namespace Rules
