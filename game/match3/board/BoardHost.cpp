/*
 * Places the host on the board's upper edge or in the camera's corner. Stand runs each time the
 * camera reports its framing and once more from the first Come, and shows him only after that.
 * Hands relies on the position that Stand has set.
 */
#include "game/match3/board/BoardHost.h"

#include <algorithm>
#include <utility>

#include "engine/animation/Tweens.h"
#include "engine/draw/CutOutFigure.h"
#include "game/match3/board/BoardCamera.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"

namespace Rivoze::Source::Match3 {

void BoardHost::WhenCreated() {
    if (board && board->camera) board->camera->framed.Subscribe(Engine::Handle(this), [this] { Stand(); });
}

void BoardHost::Come() {
    // Later calls end here, so he grows from flat to full height only once.
    if (std::exchange(hasCome, true)) return;
    Stand();
    Object().SetLocalScale({1, 0, 1});
    Engine::Tweens::Current().Scale(Object(), {1, 1, 1}, 0.4f).Ease(Engine::Easing::OutBack);
}

Engine::Vec3 BoardHost::Hands() const {
    const Engine::Vec3 feet = Object().Position();
    constexpr float halfAGift = 0.6f;
    return {feet.x, std::max(feet.y, board->camera->Bottom()) + halfAGift, feet.z};
}

void BoardHost::Stand() {
    const BoardGrid& grid = board->grid;
    const auto top = [&](int column) {
        int y = grid.Height() - 1;
        while (y >= 0 && grid.IsOpen(column, y)) --y;
        return y;
    };
    // Both columns that he covers have to carry him.
    int place = -1;
    for (int i = 0; i + 1 < grid.Width(); ++i) {
        // Takes pairs of columns from the outside in, left and right by turns: 0, 7, 1, 6, 2, 5,
        // 3, 4 for a width of 9. Since only a strictly lower top replaces the choice, the
        // outermost wins a tie.
        const int column = i % 2 == 0 ? i / 2 : grid.Width() - 2 - i / 2;
        if (top(column) == top(column + 1) && (place < 0 || top(column) < top(place))) place = column;
    }
    constexpr float frame = 0.08f;
    // Without a fitting pair, column 0 stands in to keep the lookup valid; the test of place below
    // then discards the result.
    const Engine::Vec3 cell = grid.GetTilePosition(std::max(place, 0), top(std::max(place, 0)));
    const float edge = cell.y + BoardGrid::tileH / 2 + frame, room = board->camera->Top() - edge;
    if (place >= 0 && room >= lowest) {
        Object().SetLocalPosition({cell.x + BoardGrid::tileW / 2, edge, 0});
        Get<Engine::CutOutFigure>()->height = std::min(room, highest);
    } else {
        constexpr float height = 1.7f, halfWidth = 0.72f;
        const Engine::Vec2 corner = board->camera->Corner();
        Object().SetLocalPosition({corner.x - halfWidth, corner.y, 0});
        Get<Engine::CutOutFigure>()->height = height;
    }
    Object().SetActive(hasCome);
}

}  // namespace Rivoze::Source::Match3
