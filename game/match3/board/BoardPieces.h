#pragma once

#include <vector>

#include "engine/core/OrderedMap.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class BoardGrid;
class Candy;
class Element;
class MovingGoal;
class Powerup;
class SpecialBlock;
class Tile;

// All pieces of the board by their kinds, in the order in which they came. Most questions are for those that
// nothing covers.
class BoardPieces {
public:
    explicit BoardPieces(const BoardGrid& grid) : grid(grid) {}

    // Gives it the next number of the level. A kind keeps its place once a piece of it has come.
    void RegisterTile(Tile& tile);
    void UnRegisterTile(Tile& tile);
    void Clear();

    // Free of covers and of damage locks.
    std::vector<Candy*> GetCandies() const;
    // Locked ones too.
    std::vector<Candy*> GetCandies(CandyColor color) const;
    std::vector<Powerup*> GetPowerups() const;
    std::vector<Powerup*> GetPowerups(PowerupType type) const;
    std::vector<SpecialBlock*> GetSpecialBlocks(SpecialBlockType type) const;
    std::vector<MovingGoal*> GetMovingGoals(MovingGoalType type) const;
    // Remembers blocks that have left the board.
    std::vector<SpecialBlock*> GetSpecialBlocksByGroup(SpecialBlockType type, int groupNumber) const;
    // Those with something over them. Promised to other programs.
    std::vector<Element*> GetElementsOnTop(ElementType type) const;
    int NumMovingGoalsOnBoard(MovingGoalType type) const;
    // In this level so far.
    int TilesRegistered() const { return tilesRegistered; }

    // Covers are locked while they spread or are unpacked.
    bool IsAnyElementAtWork() const;
    bool IsAnyGoalLeaving() const;

    // None that a flight is heading for.
    Candy* GetRandomCandy() const;
    Powerup* GetRandomPowerup() const;

    Engine::OrderedMap<CandyColor, std::vector<Candy*>> candies;
    Engine::OrderedMap<PowerupType, std::vector<Powerup*>> powerups;
    Engine::OrderedMap<SpecialBlockType, std::vector<SpecialBlock*>> specialBlocks;
    Engine::OrderedMap<MovingGoalType, std::vector<MovingGoal*>> movingGoals;
    Engine::OrderedMap<ElementType, std::vector<Element*>> elements;

private:
    const BoardGrid& grid;
    std::vector<SpecialBlock*> everyBlock;
    int tilesRegistered = 0;
};

}  // namespace Rivoze::Source::Match3
