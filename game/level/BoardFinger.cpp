#include "game/level/BoardFinger.h"

#include "engine/draw/Stage.h"
#include "engine/drive/Commands.h"
#include "engine/ui/Input.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/SwapInput.h"

namespace Rivoze::Source::Match3 {
namespace {

constexpr int finger = -2;

// Whether the board takes a move while somebody listens, and whether it holds.
class Listener {
public:
    explicit Listener(GameBoard& board)
        : input(board.input),
          subscription(input.onMoveTaken.Subscribe([this](const auto&, bool holds) { answer = holds; })) {}
    ~Listener() { input.onMoveTaken.Unsubscribe(subscription); }

    std::optional<bool> answer;

private:
    SwapInput& input;
    Engine::Subscription subscription;
};

}  // namespace

Engine::Vec2 BoardFinger::OnScreen(Coord cell) const {
    return Engine::Camera::MainView().Point(board.grid.GetTilePosition(cell.x, cell.y)).Flat();
}

Engine::Task<std::optional<bool>> BoardFinger::Swipe(Coord from, Coord to) {
    Engine::Input& input = Engine::Input::Current();
    const Listener listener(board);
    input.Press(finger, OnScreen(from));
    co_await Engine::FrameOver();
    input.Move(finger, OnScreen(to));
    co_await Engine::FrameOver();
    // Letting go of a special piece would set it off.
    if (listener.answer) {
        input.Release(finger, OnScreen(to));
    } else {
        input.Cancel(finger);
    }
    co_await Engine::FrameOver();
    co_return listener.answer;
}

Engine::Task<bool> BoardFinger::Tap(Coord cell) {
    Engine::Input& input = Engine::Input::Current();
    const Listener listener(board);
    input.Press(finger, OnScreen(cell));
    co_await Engine::FrameOver();
    input.Release(finger, OnScreen(cell));
    co_await Engine::FrameOver();
    co_return listener.answer.has_value();
}

}  // namespace Rivoze::Source::Match3
