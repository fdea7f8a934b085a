#pragma once

#include "game/match3/matching/ColorField.h"
#include "game/match3/matching/Match.h"

namespace Rivoze::Source::Match3 {

class BoardGrid;
class Candy;

// Finds the groups of candies that must leave the board.
class MatchSearch {
public:
    explicit MatchSearch(const BoardGrid& grid) : grid(grid) {}

    // Over the whole board; no two of them share a candy.
    std::vector<Match> GetBoardMatches() const;
    // Those through one candy. None for no candy.
    std::vector<Match> GetLocalMatches(const Candy* candy) const;
    // The same through a cell, with colours that were looked at before.
    std::vector<Match> DetectLocalMatches(const ColorField& field, int x, int y) const;

private:
    const BoardGrid& grid;
};

}  // namespace Rivoze::Source::Match3
