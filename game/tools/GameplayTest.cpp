#include "game/tools/GameplayTest.h"

#include <algorithm>

namespace Rivoze::Automation {

int GameplayTest::GetLevel(int scenarioId) { return std::max(1, scenarioId % 10'000); }
int GameplayTest::GetReplays(int scenarioId) { return std::max(1, scenarioId / 10'000 % 100); }
int GameplayTest::GetFireStreak(int scenarioId) { return std::min(4, scenarioId / 1'000'000 % 10); }

}  // namespace Rivoze::Automation
