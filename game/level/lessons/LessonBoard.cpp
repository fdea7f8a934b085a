#include "game/level/lessons/LessonBoard.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/board/SwapSearch.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/Powerup.h"

namespace Rivoze::Source::Match3 {

// Rows from the top down. The candy m goes to the cell x, and makes the shape with those at c; cells with a
// dot don't matter.
struct LessonBoard::Pattern {
    std::vector<std::string> rows;
    // The match that it makes.
    int size;
    bool isLine = true;
};

const LessonBoard::Pattern& LessonBoard::PatternOf(LessonShape shape) {
    static const std::map<LessonShape, Pattern> patterns{
        {LessonShape::Match, {{"ccx", "..m"}, 3}},
        {LessonShape::Rocket, {{"ccxc", "..m."}, 4}},
        {LessonShape::WingedBomb, {{"cc.", "cxm"}, 4, false}},
        {LessonShape::TNT, {{"c..", "c..", "xcc", "m.."}, 5, false}},
        {LessonShape::ColorOrb, {{"ccxcc", "..m.."}, 5}},
    };
    return patterns.at(shape);
}

std::optional<LessonMove> LessonBoard::Prepare(const LessonPage& page) {
    if (page.swap) return LaySwap(*page.swap);
    if (page.fire) return FindPowerup(*page.fire);
    if (page.combine.size() == 2) return LayCombination(page.combine[0], page.combine[1]);
    return std::nullopt;
}

std::vector<Coord> LessonBoard::FromTheMiddle() const {
    std::vector<Coord> cells;
    for (const GridSpace& cell : board.grid.Cells()) cells.push_back({cell.x, cell.y});
    const auto distance = [&](Coord cell) {
        return std::abs(2 * cell.x - board.Width() + 1) + std::abs(2 * cell.y - board.Height() + 1);
    };
    std::ranges::stable_sort(cells, {}, distance);
    return cells;
}

// --- Candies

std::optional<LessonMove> LessonBoard::LaySwap(LessonShape shape) {
    const Pattern& pattern = PatternOf(shape);
    const Coord half{static_cast<int>(pattern.rows[0].size()) / 2, static_cast<int>(pattern.rows.size()) / 2};
    std::vector<CandyColor> colors = board.level->AvailableColors();
    // What the level asks for counts at once.
    if (const auto wanted = board.goals.GetHighestPriorityCandyGoalColor())
        std::ranges::stable_partition(colors, [&](CandyColor color) { return color == *wanted; });
    for (const CandyColor color : colors) {
        for (const Coord middle : FromTheMiddle()) {
            if (auto move = LayAt(pattern, {middle.x - half.x, middle.y + half.y}, color)) return move;
        }
    }
    return std::nullopt;
}

std::optional<LessonMove> LessonBoard::LayAt(const Pattern& pattern, Coord corner, CandyColor color) {
    std::vector<Candy*> candies;
    Candy *mover = nullptr, *other = nullptr;
    for (std::size_t row = 0; row < pattern.rows.size(); ++row) {
        for (std::size_t column = 0; column < pattern.rows[row].size(); ++column) {
            const char letter = pattern.rows[row][column];
            if (letter == '.') continue;
            Candy* candy =
                board.grid.GetCandy(corner.x + static_cast<int>(column), corner.y - static_cast<int>(row));
            if (!candy) return std::nullopt;
            candies.push_back(candy);
            if (letter == 'm') mover = candy;
            if (letter == 'x') other = candy;
        }
    }
    std::vector<CandyColor> before;
    for (const Candy* candy : candies) before.push_back(candy->color);
    const auto makesTheShape = [&] {
        if (!board.matchSearch.GetBoardMatches().empty()) return false;
        return std::ranges::any_of(board.swapSearch.DetectPossibleSwaps(), [&](const PossibleSwap& swap) {
            const Match& match = swap.biggestMatch;
            return swap.Is(mover, other) && match.Size() == pattern.size && match.IsLine() == pattern.isLine;
        });
    };
    bool fits = false;
    for (const CandyColor otherColor : board.level->AvailableColors()) {
        if (otherColor == color) continue;
        for (Candy* candy : candies) candy->color = candy == other ? otherColor : color;
        if ((fits = makesTheShape())) break;
    }
    LessonMove move{mover->GetCoord(), other->GetCoord(), {}};
    for (std::size_t i = 0; i < candies.size(); ++i) {
        const Coord cell = candies[i]->GetCoord();
        const CandyColor wanted = std::exchange(candies[i]->color, before[i]);
        move.cells.push_back(cell);
        if (!fits || wanted == before[i]) continue;
        Recolor(*candies[i], wanted);
    }
    return fits ? std::optional(move) : std::nullopt;
}

void LessonBoard::Recolor(Candy& candy, CandyColor color) {
    const Coord cell = candy.GetCoord();
    board.damage.RemoveTile(candy);
    board.maker.CreateCandyTile(cell.x, cell.y, color, false);
}

// --- Special pieces

std::optional<LessonMove> LessonBoard::FindPowerup(PowerupType type) {
    const bool isRocket = type == PowerupType::HorizontalFirework || type == PowerupType::VerticalFirework;
    for (const Powerup* powerup : board.pieces.GetPowerups()) {
        const bool isOther = isRocket && (powerup->type == PowerupType::HorizontalFirework ||
                                          powerup->type == PowerupType::VerticalFirework);
        if (powerup->type != type && !isOther) continue;
        const Coord cell = powerup->GetCoord();
        if (type != PowerupType::ColorOrb) return LessonMove{cell, cell, {cell}};
        if (const auto next = LayColorBeside(cell)) return LessonMove{cell, *next, {cell, *next}};
    }
    return std::nullopt;
}

std::optional<Coord> LessonBoard::LayColorBeside(Coord orb) {
    std::vector<Candy*> candies;
    for (const Coord step : CoordHelper::directions) {
        const Coord next = orb + step;
        if (Candy* candy = board.grid.GetCandy(next.x, next.y)) candies.push_back(candy);
    }
    if (candies.empty()) return std::nullopt;
    board.goals.UpdateActiveGoals();
    const auto isWanted = [this](Candy* candy) { return board.goals.IsGoalTile(candy); };
    if (const auto found = std::ranges::find_if(candies, isWanted); found != candies.end())
        return (*found)->GetCoord();
    if (const auto wanted = board.goals.GetHighestPriorityCandyGoalColor()) {
        for (Candy* candy : candies) {
            const CandyColor before = std::exchange(candy->color, *wanted);
            const bool isCalm = board.matchSearch.GetBoardMatches().empty();
            candy->color = before;
            if (!isCalm) continue;
            const Coord cell = candy->GetCoord();
            Recolor(*candy, *wanted);
            return cell;
        }
    }
    return candies[0]->GetCoord();
}

std::optional<LessonMove> LessonBoard::LayCombination(PowerupType first, PowerupType second) {
    // The level may have some ready.
    for (const Powerup* powerup : board.pieces.GetPowerups()) {
        for (const Coord step : {Coord{1, 0}, Coord{0, 1}}) {
            const Coord cell = powerup->GetCoord(), next = cell + step;
            if (board.grid.GetPowerup(next.x, next.y)) return LessonMove{cell, next, {cell, next}};
        }
    }
    for (const Coord cell : FromTheMiddle()) {
        const Coord next = cell + Coord{1, 0};
        Candy *left = board.grid.GetCandy(cell.x, cell.y), *right = board.grid.GetCandy(next.x, next.y);
        if (!left || !right) continue;
        board.damage.RemoveTile(*left);
        board.damage.RemoveTile(*right);
        board.maker.CreatePowerupTile(cell.x, cell.y, first, false);
        board.maker.CreatePowerupTile(next.x, next.y, second, false);
        return LessonMove{cell, next, {cell, next}};
    }
    return std::nullopt;
}

}  // namespace Rivoze::Source::Match3
