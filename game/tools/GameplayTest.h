#pragma once

namespace Rivoze::Automation {

// What a test farm wants played, packed into one decimal number: from the right four digits of the level, two
// of how often, and one of the fire streak to begin with. The log tells what was read.
struct GameplayTest {
    static int GetLevel(int scenarioId);    // from 1 on
    static int GetReplays(int scenarioId);  // at least 1
    static int GetStreak(int scenarioId);   // at most 4
    // All was played: the game ends.
    static void FinishLoop();
};

}  // namespace Rivoze::Automation
