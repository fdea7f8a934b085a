/*
 * Takes pieces out of their pools and puts them on the board. Tiles, whether a level cell or a
 * caller asks for them, pass through CreateGameTile, which places, initialises and registers them,
 * while elements take a similar way of their own. Random candies get their colour first:
 * ColorForStart goes by the level's layout, ColorForLanding by the cell where a falling candy will
 * stop. Both start from Colors and let StrikeOutMatching remove what would complete a match.
 */
#include "game/match3/board/PieceMaker.h"

#include "engine/core/Random.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/Powerup.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "game/match3/pools/PoolSets.h"

namespace Rivoze::Source::Match3 {

// The kind of level tile chooses the pool. A null levelTile fails each dynamic_cast, so it ends as
// null with nothing placed, as does a kind that isn't listed here.
Tile* PieceMaker::CreateTileFromLevel(const LevelTile* levelTile, int x, int y) {
    Tile* tile = nullptr;
    if (const auto* candy = dynamic_cast<const CandyTile*>(levelTile)) {
        // It falls with the others later on: falling from here, it would leave a copy of itself behind.
        const CandyColor color = candy->type == CandyType::RandomCandy ? ColorForStart(x, y)
                                                                       : static_cast<CandyColor>(candy->type);
        tile = &board.tilePools->GetCandyPool(color).GetObject();
    } else if (const auto* powerup = dynamic_cast<const PowerupTile*>(levelTile)) {
        tile = &board.tilePools->GetPowerupPool(powerup->type).GetObject();
        // Written before CreateGameTile, so the type is in place when Init runs.
        static_cast<Powerup*>(tile)->type = powerup->type;
    } else if (const auto* block = dynamic_cast<const SpecialBlockTile*>(levelTile)) {
        tile = &board.tilePools->GetSpecialBlockPool(block->type).GetObject();
        tile->groupNumber = block->groupNumber;
    } else if (const auto* goal = dynamic_cast<const MovingGoalLevelTile*>(levelTile)) {
        tile = &board.tilePools->GetMovingGoalPool(goal->type).GetObject();
    } else if (dynamic_cast<const FloorTile*>(levelTile)) {
        tile = &board.tilePools->Take("Floor");
    }
    if (!tile) return nullptr;
    // Health is asked for apart from the kind: a level tile that carries it sets its own, the
    // others start with 1.
    const auto* withHealth = dynamic_cast<const LevelTileWithHealth*>(levelTile);
    CreateGameTile(*tile, x, y, withHealth ? withHealth->startHP : 1, false);
    return tile;
}

void PieceMaker::CreateGameTile(Tile& tile, int x, int y, int startHp, bool fallAfterSpawn) {
    board.gravity.FlagTileFalling(tile, false);
    tile.Object().SetParent(board.boardCenter.Get(), false);
    tile.Object().SetLocalPosition(board.grid.GetTilePosition(x, y));
    tile.Init(&board, startHp, board.fxPool);
    board.grid.SetTile(&tile, x, y);
    board.pieces.RegisterTile(tile);
    // Comes last, because the piece must stand in the grid before gravity looks at its cell.
    if (fallAfterSpawn) board.gravity.CheckShouldFall(x, y);
}

Candy& PieceMaker::CreateCandyTile(int x, int y, CandyColor color, bool fallAfterSpawn) {
    auto& candy = static_cast<Candy&>(board.tilePools->GetCandyPool(color).GetObject());
    CreateGameTile(candy, x, y, 1, fallAfterSpawn);
    return candy;
}

Powerup& PieceMaker::CreatePowerupTile(int x, int y, PowerupType type, bool fallAfterSpawn) {
    auto& powerup = static_cast<Powerup&>(board.tilePools->GetPowerupPool(type).GetObject());
    powerup.type = type;
    CreateGameTile(powerup, x, y, 1, fallAfterSpawn);
    return powerup;
}

MovingGoal& PieceMaker::CreateMovingGoalTile(int x, int y, MovingGoalType type, bool fallAfterSpawn) {
    auto& goal = static_cast<MovingGoal&>(board.tilePools->GetMovingGoalPool(type).GetObject());
    CreateGameTile(goal, x, y, goal.startHealth, fallAfterSpawn);
    return goal;
}

Element& PieceMaker::CreateElementTile(ElementType type, int x, int y, int health, int layer) {
    auto& element = static_cast<Element&>(board.tilePools->GetElementPool(type).GetObject());
    element.Object().SetParent(board.boardCenter.Get(), false);
    Engine::Vec3 place = board.grid.GetTilePosition(x, y);
    // The depth follows from the layer of the type, not from the layer passed in: a LayerOf of 2
    // gives z = -9.
    place.z = -4.5f * static_cast<float>(LayerOf(type));
    element.Object().SetLocalPosition(place);
    element.Init(&board, health, board.fxPool, layer);
    board.grid.SetElement(element, x, y);
    board.pieces.RegisterTile(element);
    return element;
}

Candy& PieceMaker::CreateRandomTileFromLevel(int x, int y) {
    return CreateCandyTile(x, y, ColorForStart(x, y), false);
}

std::vector<CandyColor> PieceMaker::Colors() const {
    using enum CandyColor;
    const auto& listed = board.level->AvailableColors();
    return listed.empty() ? std::vector{Red, Green, Blue, Yellow} : listed;
}

// Looks at lines with two on one side, lines with one on either side, and squares. Red at (1, 0)
// and (2, 0) takes red away, but with nothing at (2, 0) red stays.
void PieceMaker::StrikeOutMatching(std::vector<CandyColor>& colors, const Neighborhood& at) {
    const auto strikeOut = [&](std::initializer_list<Coord> cells) {
        const auto color = at(*cells.begin());
        // A cell without a colour completes nothing. Further ones are caught by the comparison
        // below, as no colour never equals a colour.
        if (!color) return;
        if (std::ranges::all_of(cells, [&](Coord cell) { return at(cell) == color; }))
            std::erase(colors, *color);
    };
    for (const auto [dx, dy] : {Coord{-1, 0}, Coord{0, 1}, Coord{1, 0}, Coord{0, -1}}) {
        strikeOut({{dx, dy}, {2 * dx, 2 * dy}});
    }
    strikeOut({{0, 1}, {0, -1}});
    strikeOut({{1, 0}, {-1, 0}});
    for (const auto [dx, dy] : {Coord{-1, -1}, Coord{-1, 1}, Coord{1, 1}, Coord{1, -1}}) {
        // For the corner (-1, -1) these are (-1, -1), (-1, 0) and (0, -1), which form a square
        // with the candy's own cell.
        strikeOut({{dx, dy}, {dx, 0}, {0, dy}});
    }
}

CandyColor PieceMaker::ColorForStart(int x, int y) const {
    auto colors = Colors();
    StrikeOutMatching(colors, [&](Coord offset) -> std::optional<CandyColor> {
        const int nx = x + offset.x, ny = y + offset.y;
        // A neighbour's colour is known before it stands there, if the level fixes it.
        const auto* fixed = dynamic_cast<const CandyTile*>(board.level->GetTile(nx, ny));
        if (fixed && fixed->type != CandyType::RandomCandy) return static_cast<CandyColor>(fixed->type);
        if (const Candy* candy = board.grid.GetCandy(nx, ny)) return candy->color;
        return {};
    });
    // Neighbours can rule out a whole short list. Then any listed colour will do, even one that
    // matches, so that there is something to pick from.
    if (colors.empty()) colors = Colors();
    return colors[Engine::Randoms::Current().play.Int(static_cast<int>(colors.size()))];
}

CandyColor PieceMaker::ColorForLanding(int x, int y) const {
    // Goes down over empty cells to the edge, a floor tile or a piece. With the column filled up
    // to y = 2, a candy that enters at y = 6 is judged at y = 3.
    while (board.grid.Contains(x, y - 1) && !board.grid.IsFloorTile(x, y - 1) &&
           !board.grid.GetTile(x, y - 1))
        --y;
    const auto at = [&](Coord offset) -> std::optional<CandyColor> {
        const Candy* candy = As<Candy>(board.grid.GetTile(x + offset.x, y + offset.y));
        return candy ? std::optional(candy->color) : std::nullopt;
    };
    // One that the level doesn't list is better than none.
    using enum CandyColor;
    // Each group that strikes out a colour holds one of the four direct neighbours. So at most
    // four colours go, and the list of five leaves at least one.
    for (std::vector<CandyColor> colors : {Colors(), {Blue, Green, Purple, Red, Yellow}}) {
        StrikeOutMatching(colors, at);
        if (!colors.empty())
            return colors[Engine::Randoms::Current().play.Int(static_cast<int>(colors.size()))];
    }
    return Colors().front();
}

}  // namespace Rivoze::Source::Match3
