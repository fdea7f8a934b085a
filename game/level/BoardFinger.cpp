/*
 * Turns cells into places on the screen and plays a press, a move and a release there, a frame
 * apart, so that the board meets them like a player's touch. A Listener subscribed for the length
 * of the gesture catches whether the board took a move. Places are worked out before the first
 * wait, since the board may be gone after it.
 */
#include "game/level/BoardFinger.h"

#include "engine/draw/Stage.h"
#include "engine/drive/Commands.h"
#include "engine/ui/Input.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/SwapInput.h"

namespace Rivoze::Source::Match3 {
namespace {

// Press, move and release have to share this number to count as one gesture.
constexpr int finger = -2;

// Whether the board takes a move while somebody listens, and whether it holds. The level may be left
// meanwhile.
class Listener {
public:
    // The callback holds the listener's address, so the listener has to stay where it is until it
    // unsubscribes.
    explicit Listener(GameBoard& board)
        : board(board),
          subscription(
              board.input.onMoveTaken.Subscribe([this](const auto&, bool holds) { answer = holds; })) {}
    ~Listener() {
        if (board) board->input.onMoveTaken.Unsubscribe(subscription);
    }

    // Empty until a move is taken; then true or false for whether it holds.
    std::optional<bool> answer;

private:
    Engine::Handle<GameBoard> board;
    Engine::Subscription subscription;
};

}  // namespace

Engine::Vec2 BoardFinger::OnScreen(Coord cell) const {
    return Engine::Camera::MainView().Point(board.grid.GetTilePosition(cell.x, cell.y)).Flat();
}

Engine::Task<std::optional<bool>> BoardFinger::Swipe(Coord from, Coord to) {
    Engine::Input& input = Engine::Input::Current();
    const Listener listener(board);
    const Engine::Vec2 end = OnScreen(to);
    input.Press(finger, OnScreen(from));
    co_await Engine::FrameOver();
    input.Move(finger, end);
    co_await Engine::FrameOver();
    // Letting go of a special piece would set it off.
    if (listener.answer) {
        input.Release(finger, end);
    } else {
        input.Cancel(finger);
    }
    co_await Engine::FrameOver();
    co_return listener.answer;
}

Engine::Task<bool> BoardFinger::Tap(Coord cell) {
    Engine::Input& input = Engine::Input::Current();
    const Listener listener(board);
    const Engine::Vec2 place = OnScreen(cell);
    input.Press(finger, place);
    co_await Engine::FrameOver();
    input.Release(finger, place);
    // The listener stays for one more frame, so a move taken on release is still heard.
    co_await Engine::FrameOver();
    co_return listener.answer.has_value();
}

}  // namespace Rivoze::Source::Match3
