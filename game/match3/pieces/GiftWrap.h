#pragma once

#include "game/match3/pieces/Element.h"

namespace Rivoze::Source::Match3 {

// A parcel over several cells that swallows candies of its colour until it is full.
class GiftWrap : public MultiElement {
public:
    static auto Fields() { return MultiElement::Fields(); }

    CandyColor color = CandyColor::Blue;

    // Counts those that are on their way.
    bool CanCollectCandy() const { return !DamageLocked() && HP() > numIncoming; }
    void FlagCandyIncoming(bool isComing) { numIncoming += isComing ? 1 : -1; }

    void WhenEnabled() override {
        MultiElement::WhenEnabled();
        numIncoming = 0;
    }

private:
    int numIncoming = 0;
};

}  // namespace Rivoze::Source::Match3
