#pragma once

#include <chrono>

namespace Rivoze::Source::Match3 {

class GameScene;

// Tells analytics how a level went: one event when it begins, one when it ends, and after a win one about the
// show at its end.
class LevelReport {
public:
    explicit LevelReport(const GameScene& scene) : scene(scene) {}

    void SendEnterLevelAnalytic();
    void SendFinishLevelAnalytic(bool won, bool quit);
    void SendBonusSequenceAnalytic();

    // The player's part is over. What follows a win is timed apart.
    void StopGameTime();
    // How long the show has taken since.
    int BonusSeconds() const;

private:
    // How much the pieces that the goals ask for can still take.
    int GetLevelHitsRemaining() const;

    const GameScene& scene;
    std::chrono::nanoseconds begun{}, ended{};
    int preLevelPowerupsUsed = 0;
};

}  // namespace Rivoze::Source::Match3
