/*
 * Feeds new pieces into the board from the level's spawners. A spawner that is asked for a piece
 * picks what comes next, places it one tile above its cell and hands it to gravity. Beside each
 * spawner stands the colour it gave last, which the random choice avoids. A routine looks every
 * two seconds for empty spawners and for pieces over holes, so a spawner that was passed over is
 * asked again.
 */
#include "game/match3/board/Spawners.h"

#include "engine/core/Random.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/Powerup.h"

namespace Rivoze::Source::Match3 {

void Spawners::InitSpawners() {
    // Drops old spawners and remembered colours. Pointers from GetSpawner lead into this list and
    // do not outlive it.
    cells.assign(static_cast<std::size_t>(board.Width() * board.Height()), {});
    const auto& records = board.level->spawners;
    for (std::size_t i = 0; i < std::min(cells.size(), records.size()); ++i) {
        const int index = static_cast<int>(i);
        // Records run row by row: with a width of 9, index 20 is x = 2, y = 2.
        if (records[i]) cells[i].spawner.emplace(index % board.Width(), index / board.Width(), *records[i]);
    }
}

bool Spawners::IsSpawner(int x, int y) const {
    const int index = board.grid.GridIndex(x, y);
    // An index outside the list is simply no spawner, so callers may ask about cells beyond the
    // board.
    return index >= 0 && index < static_cast<int>(cells.size()) && cells[index].spawner;
}

LevelSpawner* Spawners::GetSpawner(int x, int y) {
    return IsSpawner(x, y) ? &*cells[board.grid.Index(x, y)].spawner : nullptr;
}

LevelSpawner* Spawners::GetNextSpawnerAbove(int x, int y) {
    // Climbs only through cells without a tile. The first tile ends the search, since nothing
    // could fall past it.
    for (int above = y + 1; above < board.Height() && !board.grid.GetTile(x, above); ++above) {
        if (LevelSpawner* spawner = GetSpawner(x, above)) return spawner;
    }
    return nullptr;
}

bool Spawners::CanSpawn(int x, int y) const {
    if (!board.grid.Contains(x, y) || board.grid.GetTile(x, y)) return false;
    // A cell in the top row that is not open counts even without a spawner.
    return IsSpawner(x, y) || (y == board.Height() - 1 && !board.grid.IsOpen(x, y));
}

// --- What comes next

void Spawners::SpawnNewTile(LevelSpawner& spawner, int recursionCount) {
    // What came now would hang above the board. Unlocking gravity asks again.
    if (board.gravity.IsLocked()) return;
    Tile* tile = MakeNext(spawner);
    if (!tile) return;
    const Candy* candy = As<Candy>(tile);
    // Anything but a candy clears the memory, so the next random candy may have any colour.
    cells[board.grid.Index(spawner.x, spawner.y)].lastColor =
        candy ? std::optional(candy->color) : std::nullopt;
    Engine::Vec3 place = board.grid.GetTilePosition(spawner.x, spawner.y);
    place.y += BoardGrid::tileH;
    tile->Object().SetLocalPosition(place);
    tile->ComeFromBehindTheEdge();
    board.gravity.TriggerTileFall(*tile, {{spawner.x, spawner.y}, recursionCount, false});
}

// The first source that applies decides: bonus mode, the level's queue, the brake on long
// cascades, the weighted items, and at last a random candy. Null means that nothing comes this
// time.
Tile* Spawners::MakeNext(LevelSpawner& spawner) {
    if (board.IsBonusModeActive()) {
        using enum CandyColor;
        return MakeRandomCandy(spawner, {Blue, Red, Yellow, Purple, Green});
    }
    if (!spawner.queue.empty()) {
        // Copied out first, because the erase moves the rest of the queue down over it.
        const auto next = spawner.queue.front();
        spawner.queue.erase(spawner.queue.begin());
        return board.maker.CreateTileFromLevel(next.get(), spawner.x, spawner.y);
    }
    // Few colours, or many candies of one, could match for ever.
    constexpr int longestCascade = 40;
    // Round 40 still draws as usual; from 41 on the colour is chosen for the place where the candy
    // will land.
    if (board.matchResolver.CascadeRound() > longestCascade) {
        const CandyColor color = board.maker.ColorForLanding(spawner.x, spawner.y);
        return &board.maker.CreateCandyTile(spawner.x, spawner.y, color, false);
    }
    std::vector<const LevelSpawnerItem*> eligible;
    float total = 0;
    for (const LevelSpawnerItem& item : spawner.items) {
        if (!IsWanted(item)) continue;
        eligible.push_back(&item);
        total += item.chance;
    }
    // A single item needs no draw, so its chance does not matter.
    if (eligible.size() == 1) return MakeItem(*eligible.front(), spawner);
    if (!eligible.empty()) {
        // Chances are weights and need not add up to one. With 1 and 3 the total is 4; a draw of
        // 2.5 passes the first, becomes 1.5 and takes the second. Should rounding leave a rest
        // after the last item, a random candy comes instead.
        float draw = Engine::Randoms::Current().play.Float(0, total);
        for (const LevelSpawnerItem* item : eligible) {
            if (draw <= item->chance) return MakeItem(*item, spawner);
            draw -= item->chance;
        }
    }
    return MakeRandomCandy(spawner, board.maker.Colors());
}

bool Spawners::IsWanted(const LevelSpawnerItem& item) const {
    if (item.type != LevelSpawnerItem::MovingGoal) return true;
    const auto type = static_cast<MovingGoalType>(item.detail);
    if (!board.goals.IsActive(type)) return false;
    const CollectMovingGoal* goal = board.goals.GetGoal(type);
    // Those already on the board count against the need: with 3 remaining and 2 on the board one
    // more may come, with 3 there none. An active type without such a goal has no limit.
    return !goal ||
           goal->NumRemaining(board.gameState) > static_cast<int>(board.pieces.GetMovingGoals(type).size());
}

Tile* Spawners::MakeItem(const LevelSpawnerItem& item, const LevelSpawner& spawner) {
    switch (item.type) {
        case LevelSpawnerItem::Candy:
            // RandomCandy is no colour of its own but asks for a draw among the level's colours.
            if (item.detail == static_cast<int>(CandyColor::RandomCandy)) {
                return MakeRandomCandy(spawner, board.maker.Colors());
            }
            return &board.maker.CreateCandyTile(spawner.x, spawner.y, static_cast<CandyColor>(item.detail),
                                                false);
        case LevelSpawnerItem::Powerup:
            return &board.maker.CreatePowerupTile(spawner.x, spawner.y, static_cast<PowerupType>(item.detail),
                                                  false);
        case LevelSpawnerItem::MovingGoal: {
            MovingGoal& goal = board.maker.CreateMovingGoalTile(
                spawner.x, spawner.y, static_cast<MovingGoalType>(item.detail), false);
            goal.Init(&board, item.hp, board.fxPool);
            return &goal;
        }
        // SpawnNewTile takes null as nothing to spawn and leaves the cell empty.
        default: return nullptr;
    }
}

Tile* Spawners::MakeRandomCandy(const LevelSpawner& spawner, const std::vector<CandyColor>& colorsAllowed) {
    std::vector<CandyColor> colors = colorsAllowed;
    const auto lastColor = cells[board.grid.Index(spawner.x, spawner.y)].lastColor;
    // Keeps a spawner from giving the same colour twice running. With a single colour allowed it
    // must repeat, or nothing would be left to choose.
    if (lastColor && colors.size() > 1) std::erase(colors, *lastColor);
    if (colors.empty()) return nullptr;
    const int choice = Engine::Randoms::Current().play.Int(static_cast<int>(colors.size()));
    return &board.maker.CreateCandyTile(spawner.x, spawner.y, colors[choice], false);
}

// --- Looking after them

bool Spawners::AreSpawnerUnitsFilled() const {
    return std::ranges::all_of(cells, [&](const Cell& cell) {
        // Cells without a spawner count as filled, so a board with no spawners passes too.
        return !cell.spawner || board.grid.GetTile(cell.spawner->x, cell.spawner->y);
    });
}

void Spawners::ForceFillSpawners() {
    for (Cell& cell : cells) {
        // Cells stay empty if gravity is locked or nothing can be made; a later round tries again.
        if (cell.spawner && !board.grid.GetTile(cell.spawner->x, cell.spawner->y))
            SpawnNewTile(*cell.spawner, 0);
    }
}

void Spawners::CheckSpawnersAndHoles() {
    ForceFillSpawners();
    for (const GridSpace& cell : board.grid.Cells()) {
        if (cell.isHole) board.gravity.CheckToFall(cell.tile);
    }
}

void Spawners::RestartCheckSpawnersAndHoles() {
    // Stopped first, or two loops would run side by side.
    checkSpawnersAndHoles.Stop();
    checkSpawnersAndHoles = board.Start(CheckSpawnersAndHolesCoroutine());
}

Engine::Routine Spawners::CheckSpawnersAndHolesCoroutine() {
    // Has no end of its own. The first look comes at once, the next ones two seconds apart.
    while (true) {
        if (!board.rest.IsBoardBusy()) CheckSpawnersAndHoles();
        // An effect that came to nothing lets no piece fall, so nobody else would ask.
        if (!board.rest.IsGameInMotion()) board.goals.CheckToNotifyChangingGoalsOnMove();
        co_await Engine::Seconds(2);
    }
}

}  // namespace Rivoze::Source::Match3
