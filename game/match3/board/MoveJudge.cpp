/*
 * Puts a number on each move that the board offers. Moves refreshes the goals, rates the possible
 * swaps with WorthOfSwap and then lets AddPowerupMoves add taps and swaps of powerups. All of them
 * share one scale, on which a hit on a goal piece is worth 1. WorthOfHit and WorthOfRoom rate
 * single cells for the other methods, and Promise stands for what a special piece may bring later.
 * The list comes back unsorted.
 */
#include "game/match3/board/MoveJudge.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/Powerup.h"

namespace Rivoze::Source::Match3 {

namespace {

// In hits on pieces that the level asks for: what a special piece is likely to bring when it goes off in its
// turn.
float Promise(PowerupType type) {
    switch (type) {
        case PowerupType::ColorOrb: return 6;
        case PowerupType::TNT: return 4;
        case PowerupType::WingedBomb: return 3;
        default: return 2.5f;
    }
}

// Two at once bring more than one after the other.
float PromiseOfPair(PowerupType a, PowerupType b) {
    const bool areOrbs = a == PowerupType::ColorOrb && b == PowerupType::ColorOrb;
    // TNT with a winged bomb gives 2 * (4 + 3) = 14. The best pair short of two orbs is an orb
    // with TNT, at 20.
    return areOrbs ? 30 : 2 * (Promise(a) + Promise(b));
}

// Tested from the top down, so each line needs only its lower bound: a score of 450 promises 4,
// one of 199 nothing. Both rockets promise the same, so one kind stands for either.
float Promise(const PossibleSwap& swap) {
    if (swap.swapScore >= 500) return Promise(PowerupType::ColorOrb);
    if (swap.swapScore >= 400) return Promise(PowerupType::TNT);
    if (swap.swapScore >= 300) return Promise(PowerupType::HorizontalFirework);
    return swap.swapScore >= 200 ? Promise(PowerupType::WingedBomb) : 0;
}

}  // namespace

std::vector<JudgedMove> MoveJudge::Moves() const {
    // The ratings below ask again and again what is a goal, so the goals are brought up to date
    // first.
    board.goals.UpdateActiveGoals();
    std::vector<JudgedMove> moves;
    for (const PossibleSwap& swap : board.swapSearch.DetectPossibleSwaps())
        moves.push_back({swap.tileA->GetCoord(), swap.tileB->GetCoord(), WorthOfSwap(swap)});
    for (Powerup* powerup : board.pieces.GetPowerups()) AddPowerupMoves(*powerup, moves);
    return moves;
}

float MoveJudge::WorthOfWay(Tile* tile, Tile* other) const {
    const MovingGoal* goal = As<MovingGoal>(tile);
    if (!goal || goal->type != MovingGoalType::TeddyBear) return 0;
    constexpr float aWayOut = 5;
    const auto isOpen = [&](Coord from) {
        // Empty cells, swappable pieces and whatever a powerup can damage leave the way open. From
        // the lowest row there is nothing to check, and it counts as open.
        for (int y = from.y - 1; y >= 0; --y) {
            Tile* below = board.grid.GetTile(from.x, y);
            if (below && !Is<Swappable>(below) && !below->CanPowerupDamage()) return false;
        }
        return true;
    };
    // From a blocked column to an open one a bear gains 5, the other way round it loses 5, and
    // between two alike it gets 0.
    return aWayOut * static_cast<float>(isOpen(other->GetCoord()) - isOpen(tile->GetCoord()));
}

float MoveJudge::WorthOfRoom(Coord cell) const {
    if (!board.goals.IsActive(MovingGoalType::TeddyBear)) return 0;
    constexpr float oneStepDown = 0.7f;
    float worth = 0;
    // Counts the bears higher up in the same column, whatever lies between: two of them give 1.4.
    for (int y = cell.y + 1; y < board.Height(); ++y) {
        const MovingGoal* goal = As<MovingGoal>(board.grid.GetTile(cell.x, y));
        if (goal && goal->type == MovingGoalType::TeddyBear) worth += oneStepDown;
    }
    return worth;
}

float MoveJudge::WorthOfHit(Coord cell) const {
    constexpr float inTheWay = 0.2f;
    Tile* top = board.grid.GetTileOrElementOnTop(cell.x, cell.y);
    // WorthOfFiring also asks for cells beyond the edge and counts on 0 for them.
    if (!top || !top->CanPowerupDamage()) return 0;
    const bool isSweet = Is<Swappable>(top);
    // A goal candy over a goal element with one bear above is worth 0.7 + 1 + 1 = 2.7. A plain
    // candy brings nothing by itself, another breakable piece 0.2.
    float worth = WorthOfRoom(cell) + (board.goals.IsGoalTile(top) ? 1 : isSweet ? 0 : inTheWay);
    Element* under = isSweet ? board.grid.GetElementUnder(cell.x, cell.y) : nullptr;
    if (under && board.goals.IsGoalTile(under)) worth += 1;
    return worth;
}

float MoveJudge::WorthOfSwap(const PossibleSwap& swap) const {
    std::vector<Coord> cells;
    for (const Tile* tile : swap.biggestMatch.tiles) {
        // The swap hasn't been made on the grid, so each of its two pieces counts at the cell of
        // the other.
        cells.push_back(tile == swap.tileA   ? swap.tileB->GetCoord()
                        : tile == swap.tileB ? swap.tileA->GetCoord()
                                             : tile->GetCoord());
    }
    float worth = Promise(swap) + WorthOfWay(swap.tileA, swap.tileB) + WorthOfWay(swap.tileB, swap.tileA);
    std::vector<const Tile*> neighbors;
    for (const Coord cell : cells) {
        Element* under = board.grid.GetElementUnder(cell.x, cell.y);
        if (under && board.goals.IsGoalTile(under)) worth += 1;
        worth += WorthOfRoom(cell);
        // The lower the match, the more comes down and may match again.
        worth += 0.02f * static_cast<float>(board.Height() - cell.y);
        for (const Coord side : CoordHelper::directions) {
            const Coord beside = cell + side;
            Tile* tile = board.grid.GetTileOrElementOnTop(beside.x, beside.y);
            if (!tile || Is<Candy>(tile) || !tile->CanNearbyMatchDamage(swap.biggestMatchColor) ||
                std::ranges::find(neighbors, tile) != neighbors.end())
                continue;
            // Remembered so that a piece which touches the match at several cells counts once.
            neighbors.push_back(tile);
            worth += WorthOfHit(beside);
        }
    }
    // Pieces of a match share their colour, so the first one answers for all. The match must not
    // be empty.
    if (board.goals.IsGoalTile(swap.biggestMatch.tiles.front())) worth += static_cast<float>(cells.size());
    return worth;
}

float MoveJudge::WorthOfColor(CandyColor color) const {
    float worth = 0;
    for (const Candy* candy : board.pieces.GetCandies(color)) worth += WorthOfHit(candy->GetCoord());
    return worth;
}

float MoveJudge::WorthOfFiring(const Powerup& powerup) const {
    const auto [x, y] = powerup.GetCoord();
    float worth = 0;
    const auto hitArea = [&](int reachX, int reachY) {
        for (int dy = -reachY; dy <= reachY; ++dy) {
            for (int dx = -reachX; dx <= reachX; ++dx) worth += WorthOfHit({x + dx, y + dy});
        }
    };
    switch (powerup.type) {
        // A reach as wide as the board covers the whole row from any x. The cells past the edges
        // add nothing.
        case PowerupType::HorizontalFirework: hitArea(board.Width(), 0); break;
        case PowerupType::VerticalFirework: hitArea(0, board.Height()); break;
        case PowerupType::TNT: hitArea(2, 2); break;
        // It finds a goal by itself.
        case PowerupType::WingedBomb:
            hitArea(1, 0);
            hitArea(0, 1);
            worth += 1;
            break;
        // An orb isn't tapped, and its swaps are rated by WorthOfColor or PromiseOfPair.
        case PowerupType::ColorOrb: break;
    }
    return worth;
}

void MoveJudge::AddPowerupMoves(Powerup& powerup, std::vector<JudgedMove>& moves) const {
    if (powerup.DamageLocked() || powerup.PositionLocked()) return;
    // What goes off now isn't there later. With the last moves nothing is worth keeping.
    const float kept = board.currentLimit > 3 ? Promise(powerup.type) / 2 : 0;
    const Coord cell = powerup.GetCoord();
    const bool isOrb = powerup.type == PowerupType::ColorOrb;
    if (!isOrb) moves.push_back({cell, cell, WorthOfFiring(powerup) - kept});
    for (const Coord side : CoordHelper::directions) {
        const Coord to = cell + side;
        const Powerup* other = board.grid.GetPowerup(to.x, to.y);
        const Candy* candy = board.grid.GetCandy(to.x, to.y);
        // Pairs are rated without the deduction. Two free powerups side by side are listed from
        // either side.
        if (other && !other->DamageLocked() && !board.grid.IsCovered(*other)) {
            moves.push_back({cell, to, PromiseOfPair(powerup.type, other->type)});
        } else if (isOrb && candy) {
            moves.push_back({cell, to, WorthOfColor(candy->color) - kept});
        }
    }
}

}  // namespace Rivoze::Source::Match3
