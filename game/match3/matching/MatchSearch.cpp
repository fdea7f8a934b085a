#include "game/match3/matching/MatchSearch.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/pieces/Candy.h"

namespace Rivoze::Source::Match3 {

namespace {

using Cells = ColorField::Cells;

Match MatchOf(const BoardGrid& grid, MatchType type, const Cells& cells) {
    Match match{type, {}};
    for (const auto [x, y] : cells) match.tiles.push_back(grid.GetCandy(x, y));
    return match;
}

// Each line of the field once.
std::vector<Match> Lines(const BoardGrid& grid, const ColorField& field, MatchType type) {
    const bool across = type == MatchType::Horizontal;
    const int lines = across ? field.Height() : field.Width(),
              length = across ? field.Width() : field.Height();
    std::vector<Match> found;
    for (int line = 0; line < lines; ++line) {
        for (int at = 0; at < length;) {
            const Cells run = across ? field.Run(at, line, {1, 0}) : field.Run(line, at, {0, 1});
            if (run.size() >= 3) found.push_back(MatchOf(grid, type, run));
            at += std::max<int>(1, static_cast<int>(run.size()));
        }
    }
    return found;
}

// Keeps the better of two that share a candy, and of equals the one that was there. A block of four beats a
// line of three, but not a longer one.
void AddMatch(Match candidate, std::vector<Match>& matches) {
    if (candidate.Size() <= 2) return;
    bool stays = true;
    std::vector<bool> goes(matches.size());
    for (std::size_t i = 0; i < matches.size(); ++i) {
        const Match& other = matches[i];
        if (!candidate.Overlaps(other)) continue;
        const bool isBetter = candidate.type == MatchType::Square && other.IsLine()
                                  ? other.Size() == 3
                                  : candidate.Size() > other.Size();
        if (isBetter) {
            goes[i] = true;
        } else {
            stays = false;
        }
    }
    std::vector<Match> kept;
    for (std::size_t i = 0; i < matches.size(); ++i) {
        if (!goes[i]) kept.push_back(std::move(matches[i]));
    }
    if (stays) kept.push_back(std::move(candidate));
    matches = std::move(kept);
}

}  // namespace

std::vector<Match> MatchSearch::GetBoardMatches() const {
    const ColorField field = ColorField::OfFreeCandies(grid);
    std::vector<Match> candidates;
    const auto add = [&](MatchType type, const std::vector<Cells>& shapes) {
        for (const Cells& cells : shapes) candidates.push_back(MatchOf(grid, type, cells));
    };
    const auto forEachCandy = [&](auto&& look) {
        for (int y = 0; y < field.Height(); ++y) {
            for (int x = 0; x < field.Width(); ++x) {
                if (field.At(x, y) != ColorField::nothing) look(x, y);
            }
        }
    };
    forEachCandy([&](int x, int y) { add(MatchType::TShaped, field.TShapes(x, y)); });
    forEachCandy([&](int x, int y) { add(MatchType::LShaped, field.LShapes(x, y)); });
    for (const MatchType type : {MatchType::Horizontal, MatchType::Vertical}) {
        std::ranges::move(Lines(grid, field, type), std::back_inserter(candidates));
    }
    forEachCandy([&](int x, int y) {
        if (!field.IsSquare(x, y, {1, 1})) return;
        Cells cells{{x, y}, {x, y + 1}, {x + 1, y}, {x + 1, y + 1}};
        if (const Cells around = field.AroundSquare(x, y, {1, 1}); !around.empty())
            cells.push_back(around.front());
        add(MatchType::Square, {cells});
    });

    // The first of those that share a candy stays: shapes before lines, lines before blocks. Only a block
    // takes the place of a line of three. A block that gives way itself still keeps others away.
    std::vector<Match> accepted;
    std::vector<bool> removed;
    for (Match& candidate : candidates) {
        bool isDiscarded = false, givesWay = false;
        for (std::size_t i = 0; i < accepted.size() && !isDiscarded; ++i) {
            if (!candidate.Overlaps(accepted[i])) continue;
            if (candidate.type != MatchType::Square || !accepted[i].IsLine()) {
                isDiscarded = true;
            } else if (accepted[i].Size() == 3) {
                removed[i] = true;
            } else {
                givesWay = true;
            }
        }
        if (isDiscarded) continue;
        accepted.push_back(std::move(candidate));
        removed.push_back(givesWay);
    }
    std::vector<Match> kept;
    for (std::size_t i = 0; i < accepted.size(); ++i) {
        if (!removed[i]) kept.push_back(std::move(accepted[i]));
    }
    return kept;
}

std::vector<Match> MatchSearch::GetLocalMatches(const Candy* candy) const {
    if (!candy) return {};
    const auto onTop = [&](Coord cell) { return As<Candy>(grid.GetTileOrElementOnTop(cell.x, cell.y)); };
    const Coord cell{candy->x, candy->y};
    const Candy* const here = onTop(cell);
    // Every shape goes on right beside the candy. Most that land have no such neighbour.
    const auto isAlike = [&](Coord step) {
        const Candy* const beside = onTop(cell + step);
        return here && beside && beside->color == here->color;
    };
    if (std::ranges::none_of(CoordHelper::directions, isAlike)) return {};
    return DetectLocalMatches(ColorField::OfCandiesOnTop(grid), cell.x, cell.y);
}

std::vector<Match> MatchSearch::DetectLocalMatches(const ColorField& field, int x, int y) const {
    std::vector<Match> matches;
    if (field.At(x, y) == ColorField::nothing) return matches;

    // A candy of the colour may not be free: it still falls. A line leaves it out, a shape needs it.
    const auto addLine = [&](MatchType type, Coord back, Coord on) {
        if (!field.IsInLine(x, y, on)) return;
        Cells cells = field.Run(x, y, back);
        const Cells rest = field.Run(x, y, on);
        cells.insert(cells.end(), rest.begin() + 1, rest.end());
        Match match = MatchOf(grid, type, cells);
        std::erase(match.tiles, nullptr);
        AddMatch(std::move(match), matches);
    };
    const auto addShape = [&](MatchType type, const Cells& cells) {
        Match match = MatchOf(grid, type, cells);
        if (!match.Contains(nullptr)) AddMatch(std::move(match), matches);
    };
    addLine(MatchType::Horizontal, {-1, 0}, {1, 0});
    addLine(MatchType::Vertical, {0, -1}, {0, 1});
    for (const Cells& cells : field.TShapes(x, y)) addShape(MatchType::TShaped, cells);
    // Corners count as joints here: an L of seven earns what a T of seven earns.
    for (const Cells& cells : field.LShapes(x, y)) addShape(MatchType::TShaped, cells);
    for (const Coord towards : {Coord{1, 1}, Coord{-1, 1}, Coord{1, -1}, Coord{-1, -1}}) {
        if (!field.IsSquare(x, y, towards)) continue;
        Cells cells{{x, y}, {x + towards.x, y}, {x, y + towards.y}, {x + towards.x, y + towards.y}};
        if (const Cells around = field.AroundSquare(x, y, towards); !around.empty())
            cells.push_back(around.front());
        addShape(MatchType::Square, cells);
    }
    return matches;
}

}  // namespace Rivoze::Source::Match3
