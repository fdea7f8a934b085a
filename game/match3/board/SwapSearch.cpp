/*
 * Finds the swaps of neighbours that make a match by carrying out each one on the grid and in a
 * colour field, asking MatchSearch, and undoing both before the next pair. Detect does the work,
 * either for the whole board or up to the first cell with a find; the public methods sort its list
 * or ask whether it is empty.
 */
#include "game/match3/board/SwapSearch.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/Candy.h"

namespace Rivoze::Source::Match3 {

namespace {

int ScoreOf(const Match& match) {
    const int size = match.Size();
    switch (match.type) {
        case MatchType::TShaped:
        case MatchType::LShaped: return size + 400;
        case MatchType::Square: return size + 200;
        default: return size >= 5 ? size + 500 : size == 4 ? size + 300 : size;
    }
}

}  // namespace

std::vector<PossibleSwap> SwapSearch::Detect(bool onlyFirst) {
    std::vector<PossibleSwap> found;
    ColorField field = ColorField::OfCandiesOnTop(grid);
    const auto tryPair = [&](Coord a, Coord b) {
        Tile* tileA = grid.GetTileOrElementOnTop(a.x, a.y);
        Tile* tileB = grid.GetTileOrElementOnTop(b.x, b.y);
        if (!Is<Swappable>(tileA) || !Is<Swappable>(tileB)) return;
        // Two pieces of one colour change nothing.
        if (field.At(a.x, a.y) == field.At(b.x, b.y)) return;

        // Grid and field have to change together and change back before any return. Only the
        // pointers in the cells move.
        std::swap(grid.GetGridSpace(a.x, a.y)->tile, grid.GetGridSpace(b.x, b.y)->tile);
        field.Swap(a, b);
        std::vector<Match> made;
        for (const auto& [tile, cell] : {std::pair{tileA, b}, std::pair{tileB, a}}) {
            if (Is<Candy>(tile))
                std::ranges::move(matches.DetectLocalMatches(field, cell.x, cell.y),
                                  std::back_inserter(made));
        }
        field.Swap(a, b);
        std::swap(grid.GetGridSpace(a.x, a.y)->tile, grid.GetGridSpace(b.x, b.y)->tile);
        if (made.empty()) return;

        // The largest first; of equals the one found last.
        std::ranges::reverse(made);
        std::ranges::stable_sort(made, std::greater(), &Match::Size);
        // max_element keeps the first of equal scores, so the order made above decides between
        // them.
        const auto best = std::ranges::max_element(made, {}, ScoreOf);
        const CandyColor color = As<Candy>(best->tiles.front())->color;
        found.push_back({ScoreOf(*best), tileA, tileB, std::move(*best), color});
    };
    for (int y = 0; y < grid.Height(); ++y) {
        for (int x = 0; x < grid.Width(); ++x) {
            // Looking only right and up tries each pair once.
            if (x + 1 < grid.Width()) tryPair({x, y}, {x + 1, y});
            if (y + 1 < grid.Height()) tryPair({x, y}, {x, y + 1});
            if (onlyFirst && !found.empty()) return found;
        }
    }
    return found;
}

std::vector<PossibleSwap> SwapSearch::DetectPossibleSwaps() {
    auto swaps = Detect(false);
    // The stable sort keeps equal scores in the order of the search, row by row from y = 0.
    std::ranges::stable_sort(swaps, std::greater(), &PossibleSwap::swapScore);
    return swaps;
}

bool SwapSearch::IsAnyPossible() { return !Detect(true).empty(); }

}  // namespace Rivoze::Source::Match3
