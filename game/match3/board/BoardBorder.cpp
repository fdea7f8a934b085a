/*
 * Walks over the cells that are played on and hangs pooled frame pictures on their corners. A
 * corner is worked out as if it were the upper left one, and directions, offsets and pictures are
 * then turned clockwise to where it really is. A straight side is closed by two half edges, one
 * from each of its ends.
 */
#include "game/match3/board/BoardBorder.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/pools/PoolSets.h"

namespace Rivoze::Source::Match3 {

namespace {

// Clockwise.
template <class Point>
Point Turned(Point point, int quarterTurns) {
    // Up {0, 1} becomes right {1, 0}, then down {0, -1}.
    for (; quarterTurns > 0; --quarterTurns) point = {point.y, -point.x};
    return point;
}

}  // namespace

void BoardBorder::Draw() {
    for (int y = 0; y < board.Height(); ++y) {
        for (int x = 0; x < board.Width(); ++x) {
            if (board.grid.IsOpen(x, y)) continue;
            for (int quarterTurn = 0; quarterTurn < 4; ++quarterTurn) DrawCorner(x, y, quarterTurn);
        }
    }
}

void BoardBorder::DrawCorner(int x, int y, int quarterTurn) {
    // Told for the upper left one; the others are the same, turned.
    const auto isOpen = [&](Coord side) {
        // Cells at the rim ask about places beyond the board, such as x = -1, so IsOpen has to
        // answer for these too.
        const Coord cell = Coord{x, y} + Turned(side, quarterTurn);
        return board.grid.IsOpen(cell.x, cell.y);
    };
    // After one turn, "above" is the cell to the right and "beside" the one above.
    const bool isOpenAbove = isOpen({0, 1}), isOpenBeside = isOpen({-1, 0});
    constexpr float halfSide = BoardGrid::tileW / 2;
    const Engine::Vec2 out = Turned(Engine::Vec2{-halfSide, halfSide}, quarterTurn);
    const Engine::Vec3 corner = board.grid.GetTilePosition(x, y) + Engine::Vec3{out.x, out.y, 2.75f};
    if (isOpenAbove && isOpenBeside) {
        Place("BorderCorner", corner, {}, quarterTurn, quarterTurn);
    } else if (isOpenAbove) {
        // The middle of the upper side's left half. The right half comes from the next corner's
        // "beside" case, where 1 + 3 quarter turns leave the picture upright again.
        Place("BorderEdge", corner, {halfSide / 2, 0}, quarterTurn, quarterTurn);
    } else if (isOpenBeside) {
        // Half a side again, from the corner down.
        Place("BorderEdge", corner, {0, -halfSide / 2}, quarterTurn, quarterTurn + 3);
    } else if (isOpen({-1, 1})) {
        Place("BorderInner", corner, {}, quarterTurn, quarterTurn);
    }
}

void BoardBorder::Place(Engine::Name part, Engine::Vec3 corner, Engine::Vec2 offset, int quarterTurn,
                        int pictureTurn) {
    const Engine::Vec2 away = Turned(offset, quarterTurn);
    Engine::SceneObject& object = board.boardPools->Take(part).Object();
    // Parent first, as the place and angles that follow are relative to it.
    object.SetParent(board.boardCenter.Get(), false);
    object.SetLocalPosition({corner.x + away.x, corner.y + away.y, corner.z});
    object.SetLocalEulerAngles({0, 0, -90.0f * static_cast<float>(pictureTurn)});
}

}  // namespace Rivoze::Source::Match3
