/*
 * Tells what the level still asks for and which pieces count towards it, and passes the end of a
 * move on to pieces that change with moves. The kinds still asked for are a snapshot rebuilt from
 * the goals, while the other questions go to the goals themselves. Notices to changing pieces can
 * be held back by two flags, one for those that wait for flights and motions to end and one for
 * the jellyfish. Nothing here retries by itself: a held notice waits for a further call.
 */
#include "game/match3/board/LevelGoals.h"

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/GiftWraps.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/ChangesWithMoves.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// The level must be set before this, because the kinds are rebuilt from its goals.
void LevelGoals::Clear() {
    numDamagePerMove.clear();
    needToToggleSwapGoals = isNoticeDelayed = false;
    UpdateActiveGoals();
}

void LevelGoals::UpdateActiveGoals() {
    // Starts from nothing, so that a kind whose goal has been completed drops out. Goals of other
    // classes than the four below leave no mark.
    active = {};
    for (const auto& goal : board.level->goals) {
        if (goal->IsComplete(board.gameState)) continue;
        if (const auto* candy = dynamic_cast<const CollectCandyGoal*>(goal.get())) {
            active.candies[candy->candyType] = true;
        } else if (const auto* block = dynamic_cast<const CollectSpecialBlockGoal*>(goal.get())) {
            active.specialBlocks.insert(block->specialBlockType);
        } else if (const auto* element = dynamic_cast<const CollectElementGoal*>(goal.get())) {
            active.elements[element->elementType] = true;
        } else if (const auto* moving = dynamic_cast<const CollectMovingGoal*>(goal.get())) {
            active.movingGoals[moving->movingGoalType] = true;
        }
    }
}

// Reads the snapshot, so a piece stops counting at the next update, not at the moment its goal
// completes.
bool LevelGoals::IsTopBarGoal(Tile* tile) const {
    if (const Candy* candy = As<Candy>(tile)) return active.candies[candy->color];
    if (const Element* element = As<Element>(tile)) return active.elements[element->type];
    if (const MovingGoal* goal = As<MovingGoal>(tile)) return active.movingGoals[goal->type];
    const SpecialBlock* block = As<SpecialBlock>(tile);
    if (!block) return false;
    // Some hold what is asked for.
    if (block->content && active.movingGoals[*block->content]) return true;
    return active.specialBlocks.contains(block->CountsAs());
}

bool LevelGoals::IsGoalTile(Tile* tile) const {
    if (IsTopBarGoal(tile)) return true;
    const Candy* candy = As<Candy>(tile);
    return candy && board.giftWraps.GetGiftWrapForColor(candy->color);
}

namespace {

// Goes through the goals in the level's order and gives the first of the class that fits, or null.
// The level keeps owning it.
template <class GoalKind, class Fits>
const GoalKind* FindGoal(const Level& level, Fits&& fits) {
    for (const auto& goal : level.goals) {
        const auto* found = dynamic_cast<const GoalKind*>(goal.get());
        if (found && fits(*found)) return found;
    }
    return nullptr;
}

}  // namespace

const CollectMovingGoal* LevelGoals::GetGoal(MovingGoalType type) const {
    return FindGoal<CollectMovingGoal>(*board.level,
                                       [&](const auto& goal) { return goal.movingGoalType == type; });
}

const CollectSpecialBlockGoal* LevelGoals::GetGoal(SpecialBlockType type) const {
    return FindGoal<CollectSpecialBlockGoal>(*board.level,
                                             [&](const auto& goal) { return goal.specialBlockType == type; });
}

// Only unfinished goals count: once every element goal is complete this is false, though the level
// still lists them.
bool LevelGoals::LevelHasElementGoal() const {
    return FindGoal<CollectElementGoal>(*board.level,
                                        [&](const auto& goal) { return !goal.IsComplete(board.gameState); });
}

void LevelGoals::Raise(ElementType type) {
    for (const auto& goal : board.level->goals) {
        auto* element = dynamic_cast<CollectElementGoal*>(goal.get());
        // Only the first goal of this type is raised; without one, nothing happens and the game
        // state isn't told.
        if (!element || element->elementType != type) continue;
        ++element->amount;
        return board.gameState.OnElementChanged(type);
    }
}

bool LevelGoals::AreComplete() const {
    // A level without goals counts as complete, since all_of is true for an empty list.
    return std::ranges::all_of(board.level->goals,
                               [&](const auto& goal) { return goal->IsComplete(board.gameState); });
}

bool LevelGoals::IsHeldBack(const Goal& goal) const {
    const auto* element = dynamic_cast<const CollectElementGoal*>(&goal);
    return element && element->elementType == ElementType::Sand &&
           !board.pieces.GetSpecialBlocks(SpecialBlockType::SandCastle).empty();
}

void LevelGoals::PrintProductiveMoveInfo() const {
    std::string details;
    // Moves without a hit have no entry, so the size of the map is the number of productive moves.
    // Hits on moves 2, 2 and 5 print as [2, 2], [5, 1] and count as two.
    for (const auto& [move, hits] : numDamagePerMove) details += Engine::Format("[{0}, {1}], ", move, hits);
    Engine::Log(Engine::Format("Num Moves Played: {0} --> Productive Moves: {1}", board.movesPlayed,
                               ProductiveMoves()));
    Engine::Log("Details: \n " + details);
}

std::optional<CandyColor> LevelGoals::GetHighestPriorityCandyGoalColor() const {
    const CollectCandyGoal* best = nullptr;
    for (const auto& goal : board.level->goals) {
        const auto* candy = dynamic_cast<const CollectCandyGoal*>(goal.get());
        // A negative priority keeps a goal out. Among equals the first stays: 1, 3, 3 gives the
        // second goal.
        if (!candy || candy->priority < 0 || candy->IsComplete(board.gameState)) continue;
        if (!best || candy->priority > best->priority) best = candy;
    }
    return best ? std::optional(best->candyType) : std::nullopt;
}

const Goal* LevelGoals::GetHighestPriorityActiveGoal(const std::vector<const Goal*>& excludedGoals) const {
    constexpr int never = 999999;
    const Goal* best = nullptr;
    for (const auto& goal : board.level->goals) {
        if (goal->priority >= never || goal->IsComplete(board.gameState)) continue;
        if (std::ranges::find(excludedGoals, goal.get()) != excludedGoals.end()) continue;
        // Strictly smaller, so the earlier goal wins a tie: 4, 2, 2 gives the second. If every
        // goal was skipped above, the result is null.
        if (!best || goal->priority < best->priority) best = goal.get();
    }
    return best;
}

// --- Pieces that change with every move

bool LevelGoals::CheckSwapGoalsExist() const {
    return board.pieces.movingGoals.Contains(MovingGoalType::WhackAMole) ||
           board.pieces.movingGoals.Contains(MovingGoalType::CrystalBall) ||
           board.pieces.specialBlocks.Contains(SpecialBlockType::PlushieMachine);
}

void LevelGoals::CheckToNotifyChangingGoalsOnMove() {
    // A jellyfish notice held back earlier is tried first, whatever the others wait for; it holds
    // itself back again while an orb still works.
    if (isNoticeDelayed) NotifyGoalsOnPerformMove();
    const auto flies = [&](FlightKind kind) { return board.collection.Count(kind) > 0; };
    // While any of this is under way the request stays pending, so a later call can still fulfil
    // it.
    if (!needToToggleSwapGoals || flies(FlightKind::WingedBomb) || flies(FlightKind::TargetedFirework) ||
        flies(FlightKind::ColorOrbBall) || flies(FlightKind::Rocket) ||
        board.motions.Has(Motion::ColorOrbWorks) || board.motions.Has(Motion::RocketsCross) ||
        board.motions.Has(Motion::Blast)) {
        return;
    }
    NotifyChangingGoalsOnMove();
}

void LevelGoals::NotifyChangingGoalsOnMove() {
    // The flag is cleared before anyone is told, so one request gives one change, even if a piece
    // calls back into this method.
    if (!std::exchange(needToToggleSwapGoals, false)) return;
    const auto tellAll = [&](const auto* list) {
        if (!list) return;
        // Goes through a copy, since a piece that changes might leave or join the list and upset
        // the loop.
        for (auto* piece : std::vector(*list)) {
            if (auto* changing = dynamic_cast<ChangesWithMoves*>(piece))
                changing->WhenMoveEnded(board.currentLimit);
        }
    };
    tellAll(board.pieces.movingGoals.Find(MovingGoalType::WhackAMole));
    tellAll(board.pieces.specialBlocks.Find(SpecialBlockType::PlushieMachine));
    tellAll(board.pieces.movingGoals.Find(MovingGoalType::CrystalBall));
}

void LevelGoals::BringOutMoles() {
    constexpr int lastMove = 1;  // for which they always come out
    // The cast to a reference throws for a mole that doesn't change with moves, where the other
    // notices skip such a piece.
    for (MovingGoal* mole : board.pieces.GetMovingGoals(MovingGoalType::WhackAMole))
        dynamic_cast<ChangesWithMoves&>(*mole).WhenMoveEnded(lastMove);
}

void LevelGoals::NotifyGoalsOnPerformMove() {
    // A colour orb that the move set off ends first.
    isNoticeDelayed = board.motions.Has(Motion::ColorOrbWorks);
    if (isNoticeDelayed) return;
    const auto* jellyfish = board.pieces.specialBlocks.Find(SpecialBlockType::Jellyfish);
    if (!jellyfish) return;
    for (SpecialBlock* block : std::vector(*jellyfish)) {
        if (auto* changing = dynamic_cast<ChangesWithMoves*>(block))
            changing->WhenMoveEnded(board.currentLimit);
    }
}

}  // namespace Rivoze::Source::Match3
