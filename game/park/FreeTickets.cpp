#include "game/park/FreeTickets.h"

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Game {

using Rivoze::Source::AnalyticsHandler;

int FreeTickets::FromOffice() const {
    const GlobalManager& game = GlobalManager::Instance();
    return game.rules.hqTickets.GetTotalAward(game.playerData.matchLevel.Get(),
                                              game.playerData.parkLevel.Get(), 0);
}

int FreeTickets::FromSections() const {
    int harvest = 0;
    for (const CompletedSectionInfo& section : GlobalManager::Instance().playerData.completedSections.Get())
        harvest += section.ticketHarvest;
    return harvest;
}

int FreeTickets::Days() const {
    const Engine::Clock& clock = Engine::Clock::Current();
    const auto dayOf = [&](Engine::DateTime time) {
        return std::chrono::sys_days(clock.ToLocal(time).Date());
    };
    const auto passed = dayOf(clock.UtcNow()) - dayOf(collectedAt.Get());
    if (passed == std::chrono::days(0)) return dailyStreak.Get();
    return passed == std::chrono::days(1) ? dailyStreak.Get() + 1 : 1;
}

int FreeTickets::DaysPercentage() const {
    return GlobalManager::Instance().rules.hqTickets.GetBonusTicketsPercentagePerDay(Days());
}

bool FreeTickets::AreReady() const {
    const Engine::TimeSpan left = ReadyAt() - Engine::Clock::Current().UtcNow();
    // Nobody waits for the years by which the device's clock was once ahead.
    return left <= Engine::TimeSpan::zero() || left > 2 * GlobalManager::Instance().rules.hqTickets.Pause();
}

Engine::Result<> FreeTickets::Collect() {
    if (!AreReady()) return Engine::MakeError("There are no free tickets yet");
    GlobalManager& game = GlobalManager::Instance();
    const int tickets = Amount();
    const Engine::TimeSpan pause = game.rules.hqTickets.Pause();
    const Engine::DateTime now = Engine::Clock::Current().UtcNow();
    game.playerData.ticketDelta.Add(tickets);
    dailyStreak.Set(Days());
    collectedAt.Set(now);
    readyAt.Set(now + pause);

    auto& analytics = AnalyticsHandler::Instance();
    analytics.SendPlayerEvent("FreeTicketsCollected", {{"tickets", std::to_string(tickets)},
                                                       {"dailyStreak", std::to_string(dailyStreak.Get())},
                                                       // Unlike elsewhere, the time until the next.
                                                       {"elapsed_time", Engine::FormatTimeSpan(pause)}});
    analytics.SendInventoryAnalytic("FreeTicketsCollected");
    return {};
}

}  // namespace Game
