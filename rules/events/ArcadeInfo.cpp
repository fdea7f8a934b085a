/*
 * Checks the arcade's table: drop rates and first tokens may be 0, but a bin takes at least one
 * token.
 */
#include "rules/events/ArcadeInfo.h"

#include "rules/Tables.h"

namespace Rules {

void ArcadeInfo::Check() const {
    for (const auto& [kind, rate] : dropRates) DataReader::Expect(rate >= 0, "dropRates: none is below 0");
    ExpectAtLeast(0, firstTokens, "firstTokens");
    ExpectAtLeast(1, tokensOfABin, "tokensOfABin");
    CheckBinSizes(binSizes, initialBinSize);
}

}  // namespace Rules
