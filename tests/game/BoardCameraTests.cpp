#include "engine/draw/Stage.h"
#include "engine/frame/Screen.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {
namespace {

// Boards of every size lie between goals and boosters, whatever the screen's shape.
TEST_F(BoardTest, EveryBoardHasRoomOnEveryScreen) {
    const std::vector<std::vector<std::string>> boards{
        std::vector<std::string>(11, "........."), std::vector<std::string>(5, "....."),
        std::vector<std::string>(11, "...."), std::vector<std::string>(3, ".........")};
    for (const auto& rows : boards) {
        Play(rows);
        for (const Engine::Vec2 size : {Engine::Vec2{1080, 1920}, {1080, 2520}, {1536, 2048}, {540, 960}}) {
            Engine::Screen& screen = Engine::Screen::Current();
            screen.Resize(size);
            const float unit = screen.Scale();
            const Engine::Placement view = Engine::Camera::MainView();
            const auto corner = [&](int x, int y, float side) {
                const Engine::Vec3 cell = board->grid.GetTilePosition(x, y);
                const float half = side * BoardGrid::tileW / 2;
                return view.Point({cell.x + half, cell.y + half, 0}).Flat();
            };
            const Engine::Vec2 low = corner(0, 0, -1),
                               high = corner(board->Width() - 1, board->Height() - 1, 1);
            const std::string which = std::to_string(board->Width()) + " x " +
                                      std::to_string(board->Height()) + " on " + std::to_string(size.x) +
                                      " x " + std::to_string(size.y);
            EXPECT_GE(low.x, 0) << which;
            EXPECT_LE(high.x, size.x) << which;
            EXPECT_GE(low.y, 330 * unit) << which;
            EXPECT_LE(high.y, size.y - 290 * unit) << which;
            EXPECT_LE((high.x - low.x) / static_cast<float>(board->Width()), 128.1f * unit) << which;
            EXPECT_NEAR(low.x, size.x - high.x, 1) << which;
        }
        Engine::Screen::Current().Resize(Engine::Screen::reference);
    }
}

}  // namespace
}  // namespace Rivoze::Source::Match3
