#pragma once

#include <optional>
#include <vector>

#include "engine/async/Routine.h"
#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class Tile;

// Cells that make new pieces when they are empty.
class Spawners {
public:
    explicit Spawners(GameBoard& board) : board(board) {}

    // Copies those of the level: a copy may use up its queue.
    void InitSpawners();

    bool IsSpawner(int x, int y) const;
    LevelSpawner* GetSpawner(int x, int y);
    // From which a piece could fall into the cell without meeting another. Promised to other programs.
    LevelSpawner* GetNextSpawnerAbove(int x, int y);
    // Whether a piece may come out of nothing there. Promised to other programs.
    bool CanSpawn(int x, int y) const;
    // Makes the next piece above the cell and lets it fall in.
    void SpawnNewTile(LevelSpawner& spawner, int recursionCount);

    bool AreSpawnerUnitsFilled() const;
    void ForceFillSpawners();
    // Refills, and lets pieces go on that stand in holes.
    void CheckSpawnersAndHoles();
    // Looks again every two seconds, whatever the board does.
    void RestartCheckSpawnersAndHoles();

private:
    struct Cell {
        std::optional<LevelSpawner> spawner;
        // So that no two candies of one colour come in a row.
        std::optional<CandyColor> lastColor;
    };
    Tile* MakeNext(LevelSpawner& spawner);
    Tile* MakeItem(const LevelSpawnerItem& item, const LevelSpawner& spawner);
    Tile* MakeRandomCandy(const LevelSpawner& spawner, const std::vector<CandyColor>& colorsAllowed);
    bool IsWanted(const LevelSpawnerItem& item) const;
    Engine::Routine CheckSpawnersAndHolesCoroutine();

    GameBoard& board;
    std::vector<Cell> cells;
    Engine::RoutineHandle checkSpawnersAndHoles;
};

}  // namespace Rivoze::Source::Match3
