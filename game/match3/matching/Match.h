#pragma once

#include <algorithm>
#include <vector>

namespace Rivoze::Source::Match3 {

class Tile;

enum class MatchType { Horizontal, Vertical, TShaped, LShaped, Single, Square };

// Candies of one colour that leave the board together. Their order counts: from it follow the cell of a new
// special piece and the way a rocket points.
struct Match {
    MatchType type = MatchType::Horizontal;
    std::vector<Tile*> tiles;

    int Size() const { return static_cast<int>(tiles.size()); }
    bool IsLine() const { return type == MatchType::Horizontal || type == MatchType::Vertical; }
    bool Contains(const Tile* tile) const { return std::ranges::find(tiles, tile) != tiles.end(); }
    bool Overlaps(const Match& other) const {
        return std::ranges::any_of(tiles, [&](const Tile* tile) { return other.Contains(tile); });
    }
};

}  // namespace Rivoze::Source::Match3
