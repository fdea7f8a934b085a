#pragma once

#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// A crate that only opens to matches of its colour, and to whatever explodes. All colours are one goal.
class ColorCrate : public SpecialBlock {
public:
    static auto Fields() { return SpecialBlock::Fields() + Engine::Members<&ColorCrate::color>(); }

    CandyColor color = CandyColor::Blue;

    SpecialBlockType CountsAs() const override { return SpecialBlockType::ColorCrate; }
    bool CanNearbyMatchDamage(CandyColor matchColor) const override {
        return matchColor == color && SpecialBlock::CanNearbyMatchDamage(matchColor);
    }
};

}  // namespace Rivoze::Source::Match3
