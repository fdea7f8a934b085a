#pragma once

#include "game/server/Referee.h"

namespace Rivoze::Source::Match3 {

class GameScene;

// What one level's end brings the player: pieces for the bins, tickets, coins and the next level. All of it
// waits to be shown at home. Each end is done once home may show it.
class LevelFinish {
public:
    // Made when the level begins: the bet of that moment counts.
    explicit LevelFinish(const GameScene& scene);

    // Nobody can take the win away any more, not even who ends the game during the show that follows.
    void SecureWin();
    // The show is over, and has brought its share.
    Engine::Task<> Win();
    // Who leaves after a lost level keeps its pieces for the bins; who tries again or gives up loses them.
    Engine::Task<> Lose(bool fillsBins);

private:
    // The servers take what a level brings only if they know that it was begun, which for practice nobody has
    // told them.
    void OpenPractice();
    // Tickets and coins that have come in since the last time, and the feature that the win opens.
    void BookGains();
    Game::LevelResult ResultOfWin() const;
    // Only colours whose bins are open count.
    Game::BinPieces CollectedForBins() const;

    const GameScene& scene;
    const int bet;
    int bookedTickets = 0, bookedCoins = 0;
    bool isPracticeOpen = false;
};

}  // namespace Rivoze::Source::Match3
