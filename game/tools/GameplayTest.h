#pragma once

namespace Rivoze::Automation {

// What a test farm wants played, packed into one decimal number: from the right four digits of the level, two
// of how often, and one of the fire streak to begin with.
struct GameplayTest {
    static int GetLevel(int scenarioId);       // from 1 on
    static int GetReplays(int scenarioId);     // at least 1
    static int GetFireStreak(int scenarioId);  // at most 4
};

}  // namespace Rivoze::Automation
