#pragma once

#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/data/Members.h"
#include "rules/Bins.h"

namespace Rules {

// What the arcade's event brings: the file "arcade" of LiveEvents.
struct ArcadeInfo {
    static auto Fields() {
        using Self = ArcadeInfo;
        return Engine::Members<&Self::name, &Self::dropRates, &Self::firstTokens, &Self::tokensOfABin,
                               &Self::initialBinSize, &Self::binSizes>();
    }
    void Check() const;

    int GetLevelBinSize(int matchLevel) const { return LevelBinSize(binSizes, matchLevel, initialBinSize); }

    std::string name;
    // How likely a token is to become each kind of piece. Only the game reckons with them.
    Engine::OrderedMap<std::string, float> dropRates;
    int firstTokens = 0;  // for everybody, before their first visit
    int tokensOfABin = 0;
    int initialBinSize = 0;
    std::vector<BinSizeElement> binSizes;
};

}  // namespace Rules
