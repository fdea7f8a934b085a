#pragma once

#include <memory>

namespace Rivoze::Source::Match3 {

class GameBoard;
class Tile;

// What two pieces do together when the player swaps one for the other: two special pieces, or a colour orb
// and a candy.
class Combo {
public:
    virtual ~Combo() = default;
    // Once both lie in their new cells. The first then lies where the two met.
    virtual void Resolve(GameBoard& board) = 0;
    // Most pairs meet in one place.
    virtual bool MovesBoth() const { return false; }
    // Whether it comes to nothing on a board without free candies. Such a swap goes back.
    virtual bool NeedsCandies() const { return false; }
};

struct ComboDetector {
    // None when the two are just swapped.
    static std::unique_ptr<Combo> GetCombo(Tile& tileA, Tile& tileB);
};

}  // namespace Rivoze::Source::Match3
