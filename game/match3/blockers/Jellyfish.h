#pragma once

#include "game/match3/blockers/MultiPartBlock.h"
#include "game/match3/pieces/ChangesWithMoves.h"

namespace Rivoze::Source::Match3 {

// A tank of jellyfish that all have one colour, and another one after each move. Only matches of that colour
// reach them.
class Jellyfish : public MultiPartBlock, public ChangesWithMoves {
public:
    void TakeShape(const SpecialBlockTileMulti& record) override;
    void SetColor(CandyColor color);
    // To the next one: blue, green, red, yellow, and again.
    void ChangeColor();
    CandyColor Color() const { return color; }

    void WhenMoveEnded(int) override { ChangeColor(); }

private:
    CandyColor color = CandyColor::Blue;
};

}  // namespace Rivoze::Source::Match3
