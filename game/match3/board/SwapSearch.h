#pragma once

#include <vector>

#include "game/match3/level/PieceKinds.h"
#include "game/match3/matching/Match.h"

namespace Rivoze::Source::Match3 {

class BoardGrid;
class MatchSearch;

// Two neighbours whose swap makes a match, and the best match that it makes.
struct PossibleSwap {
    // What the match earns: above 99 it is a special piece.
    int swapScore = 0;
    Tile* tileA = nullptr;
    Tile* tileB = nullptr;
    Match biggestMatch;
    CandyColor biggestMatchColor = CandyColor::RandomCandy;

    bool Is(const Tile* a, const Tile* b) const {
        return (tileA == a && tileB == b) || (tileA == b && tileB == a);
    }
};

// Tries every swap of neighbours in thought.
class SwapSearch {
public:
    SwapSearch(BoardGrid& grid, const MatchSearch& matches) : grid(grid), matches(matches) {}

    // The best first; of equals the lowest on the board.
    std::vector<PossibleSwap> DetectPossibleSwaps();
    // Whether there is any. Stops at the first.
    bool IsAnyPossible();

private:
    std::vector<PossibleSwap> Detect(bool onlyFirst);

    BoardGrid& grid;
    const MatchSearch& matches;
};

}  // namespace Rivoze::Source::Match3
