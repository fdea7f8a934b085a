#pragma once

#include <vector>

#include "engine/data/Members.h"

namespace Rules {

// From this level on, a bin holds so many candies.
struct BinSizeElement {
    static auto Fields() { return Engine::Members<&BinSizeElement::matchLevel, &BinSizeElement::binSize>(); }
    int matchLevel = 0, binSize = 0;
};

// How large a bin is.
int LevelBinSize(const std::vector<BinSizeElement>& binSizes, int matchLevel, int initialBinSize);
// Throws Engine::DataError; see Tables.h.
void CheckBinSizes(const std::vector<BinSizeElement>& binSizes, int initialBinSize);

// How often a bin was filled, and what is left in it then.
struct BinAwardInfo {
    // A bin without a size is never full.
    static BinAwardInfo CalculateAwards(int binLevel, int delta, int binSize);

    int multiplier = 0, binLevel = 0;
};

}  // namespace Rules
