#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "game/match3/level/Level.h"
#include "game/match3/pieces/Candy.h"

namespace Rivoze::Source::Match3 {

class Element;
class MovingGoal;
class Powerup;

// Brings new pieces onto the board: out of their pools, into a cell, onto the list.
class PieceMaker {
public:
    explicit PieceMaker(GameBoard& board) : board(board) {}

    // What a cell of the level asks for; none for an empty one.
    Tile* CreateTileFromLevel(const LevelTile* levelTile, int x, int y);
    Candy& CreateCandyTile(int x, int y, CandyColor color, bool fallAfterSpawn);
    Powerup& CreatePowerupTile(int x, int y, PowerupType type, bool fallAfterSpawn);
    MovingGoal& CreateMovingGoalTile(int x, int y, MovingGoalType type, bool fallAfterSpawn);
    Element& CreateElementTile(ElementType type, int x, int y, int health, int layer);

    // A candy for the start of a level: its colour leaves no line or square ready.
    Candy& CreateRandomTileFromLevel(int x, int y);

    // What random candies may have. A level may name no colours at all.
    std::vector<CandyColor> Colors() const;
    // A colour that matches nothing where a candy that comes into the cell will land, as far as one can tell.
    CandyColor ColorForLanding(int x, int y) const;

private:
    void CreateGameTile(Tile& tile, int x, int y, int startHp, bool fallAfterSpawn);
    CandyColor ColorForStart(int x, int y) const;
    // Takes away those with which neighbours would form a line or a square. They are asked for by how far
    // they stand from the candy.
    using Neighborhood = std::function<std::optional<CandyColor>(Coord)>;
    static void StrikeOutMatching(std::vector<CandyColor>& colors, const Neighborhood& at);

    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
