/*
 * Finds the size of a bin for a level, checks tables of such sizes, and works out how often
 * candies fill a bin.
 */
#include "rules/Bins.h"

#include "rules/Tables.h"

namespace Rules {

int LevelBinSize(const std::vector<BinSizeElement>& binSizes, int matchLevel, int initialBinSize) {
    return ReachedValue(binSizes, &BinSizeElement::matchLevel, matchLevel, &BinSizeElement::binSize,
                        initialBinSize);
}

void CheckBinSizes(const std::vector<BinSizeElement>& binSizes, int initialBinSize) {
    ExpectAtLeast(1, initialBinSize, "initialBinSize");
    ExpectAscending(binSizes, &BinSizeElement::matchLevel, "binSizes");
    ExpectAtLeast(1, binSizes, &BinSizeElement::binSize, "binSizes: binSize");
}

BinAwardInfo BinAwardInfo::CalculateAwards(int binLevel, int delta, int binSize) {
    const int total = binLevel + delta;
    // With 7 in a bin of 10, 15 more make 22: filled twice, 2 left. The test also prevents a
    // division by zero.
    return binSize < 1 ? BinAwardInfo{0, total} : BinAwardInfo{total / binSize, total % binSize};
}

}  // namespace Rules
