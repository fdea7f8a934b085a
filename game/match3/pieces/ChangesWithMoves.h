#pragma once

namespace Rivoze::Source::Match3 {

// A piece that is another after each of the player's moves.
class ChangesWithMoves {
public:
    virtual ~ChangesWithMoves() = default;
    virtual void WhenMoveEnded(int movesLeft) = 0;
};

}  // namespace Rivoze::Source::Match3
