/*
 * Takes a scenario number apart by division and remainder, logs each raw part and then keeps it
 * within its limits.
 */
#include "game/tools/GameplayTest.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/frame/AppState.h"

namespace Rivoze::Automation {

namespace {

int Told(const char* what, int number) {
    Engine::Log(Engine::Format("[FBDL] Decoded {0}: {1}", what, number));
    return number;
}

}  // namespace

// 3250012 gives level 12, replays 25 and streak 3. A level of 0 is logged as 0 and returned as 1.
int GameplayTest::GetLevel(int scenarioId) { return std::max(1, Told("level", scenarioId % 10'000)); }
int GameplayTest::GetReplays(int scenarioId) {
    return std::max(1, Told("replays", scenarioId / 10'000 % 100));
}
int GameplayTest::GetStreak(int scenarioId) {
    return std::min(4, Told("Fire streak", scenarioId / 1'000'000 % 10));
}

void GameplayTest::FinishLoop() {
    Engine::Log("[FBDL] Loop finished");
    Engine::AppState::Current().Quit();
}

}  // namespace Rivoze::Automation
