#pragma once

#include <map>
#include <optional>
#include <set>
#include <vector>

#include "game/match3/level/Goals.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class Tile;

// What the level asks for, and which pieces count for it.
class LevelGoals {
public:
    explicit LevelGoals(GameBoard& board) : board(board) {}

    // Finds the kinds that goals still ask for. Nothing else does, so they may lag behind what was collected.
    void UpdateActiveGoals();
    bool IsActive(MovingGoalType type) const { return active.movingGoals[type]; }
    bool IsActive(CandyColor color) const { return active.candies[color]; }
    // Whether a piece counts for one of the goals in the top bar.
    bool IsTopBarGoal(Tile* tile) const;
    // The same, or whether it is a candy whose colour a gift wrap takes.
    bool IsGoalTile(Tile* tile) const;

    // The first of the level, complete or not.
    const CollectMovingGoal* GetGoal(MovingGoalType type) const;
    const CollectSpecialBlockGoal* GetGoal(SpecialBlockType type) const;
    bool LevelHasElementGoal() const;
    // The level asks for one more.
    void Raise(ElementType type);
    bool AreComplete() const;
    // Whether pieces that count for the goal are still to come, and nobody knows how many: a castle that
    // falls spreads its sand.
    bool IsHeldBack(const Goal& goal) const;

    // For colour orbs: the largest number wins.
    std::optional<CandyColor> GetHighestPriorityCandyGoalColor() const;
    // For winged bombs: the smallest does.
    const Goal* GetHighestPriorityActiveGoal(const std::vector<const Goal*>& excludedGoals) const;

    // How many hits on goal pieces each move made.
    void TrackGoalDamaged(int moveNumber) { ++numDamagePerMove[moveNumber]; }
    int ProductiveMoves() const { return static_cast<int>(numDamagePerMove.size()); }
    void PrintProductiveMoveInfo() const;

    // --- Pieces that change with every move: moles, plushie machines, crystal balls

    bool CheckSwapGoalsExist() const;
    // They change once all that the move set off has ended; until then the player waits.
    void AskForChange() { needToToggleSwapGoals = true; }
    bool IsChangePending() const { return needToToggleSwapGoals; }
    void CheckToNotifyChangingGoalsOnMove();
    void NotifyChangingGoalsOnMove();
    // For those who buy more moves. Nothing else changes without a move: what had just opened stays open.
    void BringOutMoles();
    // The jellyfish don't wait as long, only for colour orbs.
    void NotifyGoalsOnPerformMove();

    void Clear();

private:
    struct Kinds {
        PerKind<CandyColor, bool> candies;
        std::set<SpecialBlockType> specialBlocks;
        PerKind<ElementType, bool> elements;
        PerKind<MovingGoalType, bool> movingGoals;
    };

    GameBoard& board;
    Kinds active;
    std::map<int, int> numDamagePerMove;
    bool needToToggleSwapGoals = false, isNoticeDelayed = false;
};

}  // namespace Rivoze::Source::Match3
