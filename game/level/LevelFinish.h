#pragma once

#include <memory>

#include "game/state/PlayerData.h"

namespace Rivoze::Source::Match3 {

class GameScene;

// What one level's end brings the player: pieces for the bins, tickets, coins and the next level. The game
// server decides it where there is one, else the same is booked here. All of it waits to be shown at home.
class LevelFinish {
public:
    // Made when the level begins: the bet of that moment counts.
    explicit LevelFinish(const GameScene& scene);

    // Nobody can take the win away any more, not even who ends the game during the show that follows.
    void SecureWin();
    // The show is over, and has brought its share.
    void Win();
    // Takes the player on to the next level after a win that was secured, be it in the last run.
    static void BookSecuredWin();

    // Who leaves after a lost level keeps its pieces for the bins; who tries again or gives up loses them.
    void Lose(bool fillsBins);

    // The server has yet to answer. Home waits for that.
    bool IsAnswerDue() const { return *isAnswerDue; }

private:
    // Only colours whose bins are open count.
    Game::BinPieces CollectedForBins() const;
    void AddToBins(const Game::BinPieces& pieces) const;
    // What has come in since the last time.
    void BookGains();
    void Report(bool isWon, const Game::BinPieces& pieces);

    struct Gains {
        int tickets = 0, coins = 0;
        Game::BinPieces pieces;
    };

    const GameScene& scene;
    const int bet;
    Gains booked;
    // Shared with the answer, which may come when the level is gone.
    std::shared_ptr<bool> isAnswerDue = std::make_shared<bool>(false);
};

}  // namespace Rivoze::Source::Match3
