#include "game/events/arcade/ArcadeAnalytics.h"

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Game {

namespace {

// What both events tell.
AnalyticsHandler::Parameters Common() {
    return {{"counter", std::to_string(Stored<int>("arcadeCounter").Get())},
            {"bonusCurrencyWallet", std::to_string(GlobalManager::Instance().playerData.arcadeCoins.Get())}};
}

}  // namespace

void ArcadeAnalytics::EnterArcade() {
    timeEnter = Engine::Clock::Current().LocalNow();
    AnalyticsHandler::Instance().SendPlayerEvent("EnterCoinDozer", Common());
}

void ArcadeAnalytics::ExitArcade() {
    AnalyticsHandler::Parameters parameters = Common();
    parameters.Set("playTime", Engine::FormatTimeSpan(Engine::Clock::Current().LocalNow() - timeEnter));
    parameters.Set("shakeCount", std::to_string(shakeCount));
    int wagered = 0;
    for (const auto& [name, count] : prizeDrop) {
        parameters.Set(name + "Dropped", std::to_string(count));
        wagered += count;
    }
    parameters.Set("bonusCurrencyWagered", std::to_string(wagered));
    for (const auto& [name, count] : prizeWon) parameters.Set(name, std::to_string(count));
    AnalyticsHandler::Instance().SendPlayerEvent("ExitCoinDozer", parameters);
    AnalyticsHandler::Instance().SendInventoryAnalytic("CoinDozer");
}

}  // namespace Game
