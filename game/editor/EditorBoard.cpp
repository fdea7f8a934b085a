/*
 * Shows a copy of the edited level on a GameBoard that is switched off, and turns pixels into
 * cells and back. Show writes the level to text and reads it again, takes out what the filter
 * hides, gives random candies fixed colours and only then builds the board. The pictures of the
 * random candies, the camera and the spawner marks come after that, since they go by the built
 * grid.
 */
#include "game/editor/EditorBoard.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Screen.h"
#include "game/editor/BoardPainter.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/level/LevelFile.h"
#include "game/match3/pieces/Tile.h"

namespace Rivoze::Source::Match3 {
namespace {

using Filter = EditorBoard::Filter;

bool IsByChance(const LevelTile* tile) {
    const auto* candy = dynamic_cast<const CandyTile*>(tile);
    return candy && candy->type == CandyType::RandomCandy;
}

// Leaves of a level what a filter shows.
void Reduce(Level& level, Filter filter) {
    const bool showsPieces = filter == Filter::All || filter == Filter::Pieces;
    const auto isShown = [&](const std::shared_ptr<LevelElement>& element) {
        const bool isOver = LayerOf(element->elementType) > 0;
        return filter == Filter::All || (filter == Filter::Over && isOver) ||
               (filter == Filter::Under && !isOver);
    };
    for (auto& tile : level.tiles) {
        if (!tile || IsGround(tile.get())) continue;
        if (!showsPieces) {
            // The bare tile takes over the elements, so what lies on the piece stays when the
            // piece goes.
            auto bare = std::make_shared<EmptyTile>();
            bare->elements = tile->elements;
            tile = std::move(bare);
        }
        // Under Board, Pieces and Spawners isShown is false for every element, so none stays.
        if (tile->elements)
            std::erase_if(*tile->elements, [&](const auto& element) { return !isShown(element); });
    }
}

// Colours that lie still, and make no lines.
void FixColors(Level& level) {
    for (int y = 0; y < level.height; ++y) {
        for (int x = 0; x < level.width; ++x) {
            LevelTile* tile = level.tiles[level.Index(x, y)].get();
            // Neighbours in a row differ by 1 and in a column by 2, modulo 4, so no two alike
            // touch: row 0 runs 0 1 2 3, row 1 runs 2 3 0 1.
            if (IsByChance(tile))
                static_cast<CandyTile*>(tile)->type = static_cast<CandyType>((x + 2 * y) % 4);
        }
    }
}

}  // namespace

void EditorBoard::Show(const Level& level, Filter filter) {
    board->SetEnabled(false);
    for (const auto& [renderer, picture] : disguised) {
        if (renderer) renderer->sprite = picture;
    }
    disguised.clear();

    // A board may change its level.
    auto shown = *LevelFile::ReadDraft(LevelFile::Write(level));
    Reduce(*shown, filter);
    FixColors(*shown);
    board->BuildLevel(shown);
    // Takes the level as it was given: in the copy no candy is random any more.
    ShowChance(level);
    Frame();
    const bool showsSpawners = filter == Filter::All || filter == Filter::Spawners;
    MarkSpawners(showsSpawners ? level : Level());
}

void EditorBoard::ShowChance(const Level& level) {
    for (const GridSpace& cell : board->grid.Cells()) {
        if (!cell.tile || !IsByChance(level.GetTile(cell.x, cell.y))) continue;
        Engine::SpriteRenderer* renderer = cell.tile->Renderer();
        if (!renderer) continue;
        disguised.emplace_back(renderer, renderer->sprite);
        renderer->sprite = "pieces/RandomCandy";
    }
}

void EditorBoard::MarkSpawners(const Level& level) {
    for (const auto& [cell, mark] : marks) mark->Object().Destroy();
    marks.clear();
    for (const auto& spawner : level.spawners) {
        if (!spawner) continue;
        SpawnerMark& mark = spawnerMark.Make(&Object());
        const Engine::Vec3 place = board->grid.GetTilePosition(spawner->x, spawner->y);
        // At 0.8 of a cell above its own, a mark counts for CellAt as the row above: over row 8 it
        // lies at 8.8, which rounds to 9.
        mark.Object().SetLocalPosition({place.x, place.y + BoardGrid::tileH * 0.8f, -8});
        marks.emplace_back(level.Index(spawner->x, spawner->y), mark);
    }
}

void EditorBoard::ChooseSpawner(int cell) {
    for (const auto& [place, mark] : marks) mark->Choose(place == cell);
}

void EditorBoard::Frame() {
    const auto columns = static_cast<float>(board->Width()), rows = static_cast<float>(board->Height()) + 1;
    const Engine::Screen& screen = Engine::Screen::Current();
    constexpr float panels = 1500;
    const float width = std::min(room.x, screen.Size().x / screen.Scale() - panels);
    // The largest cell with which all columns and rows fit, the row of marks included. Where the
    // room is 1560 by 1560, a board of 9 by 9 could have cells of 173 for its columns but only 156
    // for its ten rows, so it gets 156.
    const float cell = std::min({largestCell, width / columns, room.y / rows});
    camera->height = Engine::Screen::reference.y * BoardGrid::tileW / cell;
    const Engine::Vec3 first = board->grid.GetTilePosition(0, 0),
                       last = board->grid.GetTilePosition(board->Width() - 1, board->Height());
    // `last` lies one row above the board, so the marks count in the centre. `middle` is in layout
    // units, which tileW / cell turns into those of the board.
    const Engine::Vec2 center = ((first + last) * 0.5f).Flat() - middle * (BoardGrid::tileW / cell);
    camera->Object().SetPosition({center.x, center.y, camera->Object().Position().z});
}

Coord EditorBoard::CellAt(Engine::Vec2 pixel) const {
    // The result may lie outside the level. Rounding keeps such cells apart from the first ones:
    // -0.6 becomes -1, where cutting off would make it 0.
    const Engine::Vec2 place = camera->ScreenToWorld(pixel);
    const Engine::Vec3 first = board->grid.GetTilePosition(0, 0);
    return {static_cast<int>(std::lround((place.x - first.x) / BoardGrid::tileW)),
            static_cast<int>(std::lround((place.y - first.y) / BoardGrid::tileH))};
}

Engine::Vec2 EditorBoard::PixelOf(Coord cell) const {
    return camera->WorldToScreen().Point(board->grid.GetTilePosition(cell.x, cell.y)).Flat();
}

void EditorBoard::PointAt(std::optional<Coord> cell) {
    cellMark->SetActive(cell.has_value());
    if (!cell) return;
    const Engine::Vec3 place = board->grid.GetTilePosition(cell->x, cell->y);
    cellMark->SetPosition({place.x, place.y, -9});
}

}  // namespace Rivoze::Source::Match3
