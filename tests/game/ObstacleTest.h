#pragma once

#include "game/match3/board/BoardDamage.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {

// What obstacles do when they are hit.
class ObstacleTest : public BoardTest {
protected:
    // A block over several cells, from its lower left one on.
    template <class Record = SpecialBlockTileMulti>
    static Record& Put(Level& level, SpecialBlockType type, Coord from, int sizeX, int sizeY) {
        const auto record = std::make_shared<Record>();
        record->type = type;
        record->rootIndex = level.Index(from.x, from.y);
        record->sizeX = sizeX, record->sizeY = sizeY;
        for (int y = from.y; y < from.y + sizeY; ++y) {
            for (int x = from.x; x < from.x + sizeX; ++x) {
                record->coords.push_back({x, y});
                level.tiles[level.Index(x, y)] = record;
            }
        }
        return *record;
    }
    static SpecialBlockTile& Put(Level& level, SpecialBlockType type, Coord cell, int group = -1) {
        const auto record = std::make_shared<SpecialBlockTile>();
        record->type = type;
        record->groupNumber = group;
        level.tiles[level.Index(cell.x, cell.y)] = record;
        return *record;
    }

    static MovingGoalLevelTile& Put(Level& level, MovingGoalType type, Coord cell, int startHp = 1) {
        const auto record = std::make_shared<MovingGoalLevelTile>();
        record->type = type;
        record->startHP = startHp;
        level.tiles[level.Index(cell.x, cell.y)] = record;
        return *record;
    }

    template <class Block>
    Block& At(int x, int y) const {
        return dynamic_cast<Block&>(*board->grid.GetTile(x, y));
    }
    bool Hit(int x, int y, Engine::Name origin = DamageOrigin::firework) {
        return board->damage.Damage(board->grid.GetTile(x, y), {.origin = origin, .onTileExit = true});
    }
    // As a match of candies in these cells hits what is beside them.
    void HitBeside(const std::vector<Coord>& cells, CandyColor color) {
        Neighbors neighbors;
        for (const auto [x, y] : cells) board->damage.AddNeighborTilesToGivenList(x, y, neighbors);
        board->damage.DamageGroup({}, {.origin = DamageOrigin::Match(color), .onTileExit = true}, neighbors);
    }
    int Counted(SpecialBlockType type) const { return board->gameState.collectedSpecialBlocks[type]; }
    int Counted(MovingGoalType type) const { return board->gameState.collectedMovingGoals[type]; }
    int EmptyCells() const {
        return static_cast<int>(std::ranges::count(board->grid.Cells(), nullptr,
                                                   [](const GridSpace& cell) { return cell.tile; }));
    }
    static std::shared_ptr<Goal> Wants(SpecialBlockType type, int amount) {
        const auto goal = std::make_shared<CollectSpecialBlockGoal>();
        goal->specialBlockType = type;
        goal->amount = amount;
        return goal;
    }
    static std::shared_ptr<Goal> Wants(MovingGoalType type, int amount) {
        const auto goal = std::make_shared<CollectMovingGoal>();
        goal->movingGoalType = type;
        goal->amount = amount;
        return goal;
    }
};

}  // namespace Rivoze::Source::Match3
