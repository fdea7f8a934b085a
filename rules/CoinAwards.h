#pragma once

#include <vector>

#include "engine/data/Members.h"

namespace Rules {

struct CoinAwardRecord {
    static auto Fields() { return Engine::Members<&CoinAwardRecord::matchLevel, &CoinAwardRecord::coins>(); }
    int matchLevel = 0, coins = 0;
};

struct CoinAwardInfo {
    static auto Fields() {
        return Engine::Members<&CoinAwardInfo::defaultCoins, &CoinAwardInfo::coinAwards>();
    }
    void Check() const;

    int defaultCoins = 0;
    std::vector<CoinAwardRecord> coinAwards;
};

// A sum of coins that suits how far the player is. Promised to other programs.
class CoinAwards {
public:
    CoinAwards();
    explicit CoinAwards(CoinAwardInfo info) : coinAwardInfo(std::move(info)) {}

    int GetCoinAward(int matchLevel) const;

private:
    CoinAwardInfo coinAwardInfo;
};

}  // namespace Rules
