#include "game/park/FreeTicketCollect.h"

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/ui/motion/Motion.h"
#include "game/park/CurrencyMeter.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Game {

Engine::TimeSpan FreeTicketCollect::Pause() const {
    return std::chrono::duration_cast<Engine::TimeSpan>(std::chrono::duration<double>(hours * 3600));
}

bool FreeTicketCollect::IsCollectable() const {
    const auto ready = readyAt.Read();
    if (!ready) return true;
    const Engine::TimeSpan left = *ready - Engine::Clock::Current().UtcNow();
    // Nobody waits for the years by which the device's clock was once ahead.
    return left <= Engine::TimeSpan::zero() || left > 2 * Pause();
}

void FreeTicketCollect::UpdateState() {
    const bool isReady = IsCollectable();
    whenReady->SetActive(isReady);
    timer->Object().SetActive(!isReady);
    if (!isReady) timer->Setup(*readyAt.Read(), [this] { UpdateState(); });
}

void FreeTicketCollect::Collect() {
    // The time left nods.
    if (!IsCollectable()) {
        PlaySFX("sfx_ui_btn_generic_error");
        return Engine::Motion::Squash(timer->Object());
    }
    PlaySFX("sfx_ui_btn_collect_money");
    GlobalManager& game = GlobalManager::Instance();
    const int tickets = game.hqTickets.GetTotalAward(game.playerData);
    game.playerData.ticketDelta.Add(tickets);
    readyAt.Write(Engine::Clock::Current().UtcNow() + Pause());
    UpdateState();
    for (CurrencyMeter* meter : Object().Root().GetAllInChildren<CurrencyMeter>())
        meter->CollectFrom(Object().Position());
    const PlayerData& player = game.playerData;
    auto& analytics = AnalyticsHandler::Instance();
    analytics.SendEvent("FreeTicketsCollected",
                        {{"tickets", std::to_string(tickets)},
                         {"level", std::to_string(player.matchLevel.Balance())},
                         {"stars", std::to_string(player.stars.Balance())},
                         {"dailyStreak", std::to_string(player.dailyStreakCount.Balance())},
                         {"playerId", game.playerId},
                         // Unlike elsewhere, the time until the next.
                         {"elapsed_time", Engine::FormatTimeSpan(Pause())}});
    analytics.SendInventoryAnalytic("FreeTicketsCollected");
}

}  // namespace Game
