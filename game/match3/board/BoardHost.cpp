#include "game/match3/board/BoardHost.h"

#include <algorithm>

#include "engine/draw/CutOutFigure.h"
#include "game/match3/board/BoardCamera.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"

namespace Rivoze::Source::Match3 {

void BoardHost::WhenCreated() {
    if (board && board->camera) board->camera->framed.Subscribe(Engine::Handle(this), [this] { Stand(); });
}

void BoardHost::Stand() {
    constexpr float frame = 0.08f;
    const BoardGrid& grid = board->grid;
    // The highest cell of both columns that he covers.
    const auto edgeAbove = [&](int column) {
        for (int y = grid.Height() - 1; y >= 0; --y) {
            if (!grid.IsOpen(column, y) || !grid.IsOpen(column + 1, y))
                return grid.GetTilePosition(column, y).y + BoardGrid::tileH / 2 + frame;
        }
        return grid.GetTilePosition(column, grid.Height()).y;
    };
    const int right = std::max(grid.Width() - 2, 0);
    const int column = edgeAbove(right) < edgeAbove(0) ? right : 0;
    const float edge = edgeAbove(column), room = board->camera->Top() - edge;
    Object().SetLocalPosition({grid.GetTilePosition(column, 0).x + BoardGrid::tileW / 2, edge, 0});
    Get<Engine::CutOutFigure>()->height = std::min(room, highest);
    Object().SetActive(room >= lowest);
}

}  // namespace Rivoze::Source::Match3
