#include "game/level/BoardFinger.h"

#include "engine/frame/Runtime.h"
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

void BoardFinger::Touch(Coord cell) {
    game.input.Press(finger, OnScreen(cell));
    game.RunFrame();
}

std::optional<bool> BoardFinger::Swipe(Coord from, Coord to) {
    const Listener listener(board);
    Touch(from);
    game.input.Move(finger, OnScreen(to));
    game.RunFrame();
    // Letting go of a special piece would set it off.
    if (listener.answer) {
        game.input.Release(finger, OnScreen(to));
    } else {
        game.input.Cancel(finger);
    }
    game.RunFrame();
    return listener.answer;
}

bool BoardFinger::Tap(Coord cell) {
    const Listener listener(board);
    Touch(cell);
    game.input.Release(finger, OnScreen(cell));
    game.RunFrame();
    return listener.answer.has_value();
}

}  // namespace Rivoze::Source::Match3
