#pragma once

#include <memory>

#include "game/state/PlayerData.h"

namespace Rivoze::Source::Match3 {

class GameScene;

// What a level's end brings the player: pieces for the bins, tickets, coins and the next level. The game
// server decides it where there is one, else the same is booked here. All of it waits to be shown at home.
class LevelFinish {
public:
    explicit LevelFinish(const GameScene& scene) : scene(scene) {}

    void Win();
    // Who leaves after a lost level keeps its pieces for the bins; who tries again or gives up loses them.
    void Lose(bool fillsBins);

    // The server has yet to answer. Home waits for that.
    bool IsAnswerDue() const { return *isAnswerDue; }

private:
    // Only colours whose bins are open count.
    Game::BinPieces CollectedForBins() const;
    void AddToBins(const Game::BinPieces& pieces) const;
    void BookWin();
    void Report(bool isWon, const Game::BinPieces& pieces);

    const GameScene& scene;
    // Shared with the answer, which may come when the level is gone.
    std::shared_ptr<bool> isAnswerDue = std::make_shared<bool>(false);
};

}  // namespace Rivoze::Source::Match3
