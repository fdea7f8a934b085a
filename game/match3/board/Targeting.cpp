/*
 * Chooses what a flying powerup goes for. GetWingedBombTarget follows the goals by priority and
 * then takes what it can get; GetWbTntTarget and GetWbFireworkTarget look for the place where the
 * cargo hits the most, and fall back on GetWingedBombTarget if they find none. The active goals
 * are brought up to date in these two before they are read. Most single picks go through PickFree,
 * which passes over pieces that enough flights already aim at.
 */
#include "game/match3/board/Targeting.h"

#include "engine/core/Random.h"
#include "game/match3/blockers/IceCreamDisplay.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/GiftWraps.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/elements/GiftWrap.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Firework.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

namespace {

// One that more flights may aim at.
template <class Piece>
Piece* PickFree(std::vector<Piece*> pieces) {
    // Shuffling the copy first makes the first free piece a random one. A piece with 2 HP is free
    // with one threat on it, but not with two. Null if the list is empty or nothing in it is free.
    Engine::ListShuffle::Shuffle(pieces);
    const auto free = std::ranges::find_if(pieces, [](const Piece* piece) {
        return !piece->DamageLocked() && piece->ThreatCount() < piece->HP();
    });
    return free == pieces.end() ? nullptr : *free;
}

}  // namespace

Tile* Targeting::GetRandomSpecialBlock(SpecialBlockType type) {
    return PickFree(board.pieces.GetSpecialBlocks(type));
}

Element* Targeting::GetRandomElement(ElementType type) {
    std::vector<Element*> elements;
    for (const GridSpace& cell : board.grid.Cells()) {
        Element* top = board.grid.GetElement(cell.x, cell.y);
        if (top && top->type == type) elements.push_back(top);
    }
    return PickFree(std::move(elements));
}

// An element below the tile is shielded while a powerup can't damage that tile; one above the tile
// is never shielded.
bool Targeting::IsShielded(const Element& element) const {
    const Tile* above = element.IsAboveTile() ? nullptr : board.grid.GetTile(element.x, element.y);
    return above && !above->CanPowerupDamage();
}

// Walks down the column from the bear to the first piece that is uncovered and can be damaged,
// skipping whatever else lies between. Null if there is none down to the bottom row.
Tile* Targeting::BelowTeddyBear(const Tile& bear) const {
    for (int y = bear.y - 1; y >= 0; --y) {
        Swappable* piece = board.grid.GetSwappable(bear.x, y);
        if (piece && piece->CanPowerupDamage() && !board.grid.GetElementOnTop(bear.x, y)) return piece;
    }
    return nullptr;
}

Tile* Targeting::TargetForMovingGoal(MovingGoalType type) {
    // What releases the goal comes before the goal.
    for (const auto& [kind, blocks] : board.pieces.specialBlocks) {
        // The first block speaks for its whole kind here, both for what it holds and for whether
        // it lasts.
        if (blocks.empty() || blocks.front()->content != type) continue;
        Tile* block = GetRandomSpecialBlock(kind);
        // Those that stay may have given all that is asked for.
        if (block || !blocks.front()->isLasting) return block;
    }
    Tile* goal = PickFree(board.pieces.GetMovingGoals(type));
    // A bear isn't aimed at itself but through a piece below it.
    return goal && type == MovingGoalType::TeddyBear ? BelowTeddyBear(*goal) : goal;
}

Tile* Targeting::TargetForGoal(const Goal& goal, const std::vector<SpecialBlockType>& disallowed) {
    if (const auto* candy = dynamic_cast<const CollectCandyGoal*>(&goal)) {
        return PickFree(board.pieces.GetCandies(candy->candyType));
    }
    if (const auto* collect = dynamic_cast<const CollectElementGoal*>(&goal)) {
        const auto* castles = board.pieces.specialBlocks.Find(SpecialBlockType::SandCastle);
        // While castles stand, a sand goal aims at them and not at the sand, even if no castle is
        // free just now.
        if (collect->elementType == ElementType::Sand && castles && !castles->empty()) {
            return GetRandomSpecialBlock(SpecialBlockType::SandCastle);
        }
        Element* element = GetRandomElement(collect->elementType);
        return element && !IsShielded(*element) ? element : nullptr;
    }
    if (const auto* block = dynamic_cast<const CollectSpecialBlockGoal*>(&goal)) {
        const bool isAllowed = std::ranges::find(disallowed, block->specialBlockType) == disallowed.end();
        return isAllowed ? GetRandomSpecialBlock(block->specialBlockType) : nullptr;
    }
    if (const auto* moving = dynamic_cast<const CollectMovingGoal*>(&goal)) {
        return TargetForMovingGoal(moving->movingGoalType);
    }
    // Null for any other kind of goal, so that the caller excludes it and goes on.
    return nullptr;
}

Tile* Targeting::GetWingedBombTarget(const std::vector<SpecialBlockType>& disallowed) {
    // Gift wraps come before all goals: a free candy in the colour of a wrap that still has HP is
    // taken at once. `disallowed` has no say in this; it only bars special blocks wanted by a
    // goal.
    if (const auto* wraps = board.pieces.elements.Find(ElementType::GiftWrap)) {
        for (const Element* element : *wraps) {
            const auto* wrap = dynamic_cast<const GiftWrap*>(element);
            if (!wrap || wrap->HP() <= 0) continue;
            if (Candy* candy = PickFree(board.pieces.GetCandies(wrap->color))) return candy;
        }
    }
    std::vector<const Goal*> excluded;
    while (const Goal* goal = board.goals.GetHighestPriorityActiveGoal(excluded)) {
        if (Tile* target = TargetForGoal(*goal, disallowed)) return target;
        // A goal without a target has to be excluded, or the same one would come back for ever.
        excluded.push_back(goal);
    }
    // No goal offers a target, so a random candy will do, and after that the first uncovered piece
    // on the board that can be damaged.
    if (Candy* candy = board.pieces.GetRandomCandy()) return candy;
    for (const GridSpace& cell : board.grid.Cells()) {
        if (cell.tile && cell.tile->CanPowerupDamage() && !cell.IsCovered()) return cell.tile;
    }
    return nullptr;
}

// --- With something to carry

int Targeting::ScoreOfBlast(const Tile& center) const {
    const bool wantsElements = board.goals.LevelHasElementGoal();
    int candies = 0, goals = 0;
    for (const auto& [tile, info] :
         board.explosions.GetExplosionTilesByDistance(center.x, center.y, 2, true)) {
        goals += tile->CanPowerupDamage() && board.goals.IsGoalTile(tile);
        candies += tile->family == Tile::Family::Candy;
        // Elements beneath count only in levels that ask for elements, and not under another
        // element or a special block.
        if (wantsElements && tile->family != Tile::Family::Element &&
            tile->family != Tile::Family::SpecialBlock) {
            const Element* under = board.grid.GetElementUnder(tile->x, tile->y);
            goals += under && under->CanPowerupDamage();
        }
    }
    // A goal weighs as much as ten candies: 12 candies and 2 goals make 32. A candy that is itself
    // a goal counts on both sides and adds 11.
    return candies + 10 * goals;
}

Tile* Targeting::GetWbTntTarget() {
    board.goals.UpdateActiveGoals();
    std::vector<const Goal*> excluded;
    // Only goals of moving pieces can end this loop. The other kinds are excluded one by one and
    // have their say in ScoreOfBlast below.
    while (const Goal* goal = board.goals.GetHighestPriorityActiveGoal(excluded)) {
        const auto* moving = dynamic_cast<const CollectMovingGoal*>(goal);
        Tile* piece = moving ? PickFree(board.pieces.GetMovingGoals(moving->movingGoalType)) : nullptr;
        // While a gift wrap is active the bear itself stays the target; otherwise the flight goes
        // for a piece below it.
        if (piece && moving->movingGoalType == MovingGoalType::TeddyBear &&
            !board.giftWraps.IsGiftWrapActive()) {
            piece = BelowTeddyBear(*piece);
        }
        if (piece) return piece;
        excluded.push_back(goal);
    }

    Tile* best = nullptr;
    int bestScore = 0;
    for (const GridSpace& cell : board.grid.Cells()) {
        Tile* candidate = board.grid.GetTileOrElementOnTop(cell.x, cell.y);
        if (!candidate || !candidate->CanPowerupDamage()) continue;
        const Element* element = As<Element>(candidate);
        if (element && IsShielded(*element)) continue;
        const int score = ScoreOfBlast(*candidate);
        const auto isGoal = [&](Tile* tile) { return board.goals.IsGoalTile(tile); };
        // At equal scores a goal piece replaces one that neither is a goal nor shares its cell
        // with one. As `best` must already be set, a place that scores 0 is never chosen here.
        const bool isBetterPlace = score == bestScore && best && isGoal(candidate) && !isGoal(best) &&
                                   !isGoal(board.grid.GetElement(best->x, best->y));
        if (score > bestScore || isBetterPlace) best = candidate, bestScore = score;
    }
    return best ? best : GetWingedBombTarget();
}

std::vector<Tile*> Targeting::GoalsInLine(int line, bool isRow) const {
    const bool wantsElements = board.goals.LevelHasElementGoal();
    std::vector<Tile*> goals;
    for (int at = 0; at < (isRow ? board.Width() : board.Height()); ++at) {
        const int x = isRow ? at : line, y = isRow ? line : at;
        Tile* top = board.grid.GetTileOrElementOnTop(x, y);
        if (!top || !top->CanPowerupDamage()) continue;
        const auto* cones = dynamic_cast<const IceCreamDisplay*>(top);
        // A display is hit only in those of its cells where this holds; in the others it adds
        // nothing to the line.
        if (cones && !cones->HasConeInSpace({x, y})) continue;
        Tile* goal = board.goals.IsGoalTile(top) ? top : nullptr;
        // The element beneath is asked only if the piece on top is no goal, so a cell gives one
        // goal at most.
        if (Element* under = board.grid.GetElementUnder(x, y);
            !goal && wantsElements && under && under->CanPowerupDamage() && board.goals.IsGoalTile(under)) {
            goal = under;
        }
        // A piece that fills several cells of the line is listed once.
        if (goal && std::ranges::find(goals, goal) == goals.end()) goals.push_back(goal);
    }
    return goals;
}

Tile* Targeting::GetWbFireworkTarget(FireworkDirection direction) {
    board.goals.UpdateActiveGoals();
    const bool isRow = direction == FireworkDirection::Horizontal;
    std::vector<Tile*> best;
    int bestCount = 0;
    for (int line = 0; line < (isRow ? board.Height() : board.Width()); ++line) {
        const int firstX = isRow ? 0 : line, firstY = isRow ? line : 0;
        // A line whose first cell has no piece, or a covered one, is left out altogether.
        if (!board.grid.GetTile(firstX, firstY) || board.grid.GetElementOnTop(firstX, firstY)) continue;
        const auto goals = GoalsInLine(line, isRow);
        int count = static_cast<int>(goals.size());
        // A rocket on the way goes off across it, and brings the goals of its own line.
        for (int at = 0; at < (isRow ? board.Width() : board.Height()); ++at) {
            const auto* rocket = As<Firework>(board.grid.GetTile(isRow ? at : line, isRow ? line : at));
            const bool crosses = rocket && (rocket->Direction() == FireworkDirection::Horizontal) != isRow;
            // With 2 goals in a row and an upright rocket whose column holds 3, the row counts 5.
            if (crosses) count += static_cast<int>(GoalsInLine(at, !isRow).size());
        }
        // The target has to lie in the line itself, so one that lives off crossing rockets alone
        // doesn't qualify. Of equal counts the first line stays.
        if (count > bestCount && !goals.empty()) best = goals, bestCount = count;
    }
    // Every goal of the best line serves equally well, so chance picks the one to fly to.
    Engine::ListShuffle::Shuffle(best);
    return best.empty() ? GetWingedBombTarget() : best.front();
}

}  // namespace Rivoze::Source::Match3
