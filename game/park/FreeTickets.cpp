#include "game/park/FreeTickets.h"

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Game {

using Rivoze::Source::AnalyticsHandler;

int FreeTickets::Amount() const {
    const GlobalManager& game = GlobalManager::Instance();
    int harvest = 0;
    for (const CompletedSectionInfo& section : game.playerData.completedSections.Get())
        harvest += section.ticketHarvest;
    return game.rules.hqTickets.GetTotalAward(game.playerData.matchLevel.Get(),
                                              game.playerData.parkLevel.Get(), harvest);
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
    game.playerData.ticketDelta.Add(tickets);
    readyAt.Set(Engine::Clock::Current().UtcNow() + pause);

    auto& analytics = AnalyticsHandler::Instance();
    analytics.SendPlayerEvent("FreeTicketsCollected", {{"tickets", std::to_string(tickets)},
                                                       {"dailyStreak", std::to_string(dailyStreak.Get())},
                                                       // Unlike elsewhere, the time until the next.
                                                       {"elapsed_time", Engine::FormatTimeSpan(pause)}});
    analytics.SendInventoryAnalytic("FreeTicketsCollected");
    return {};
}

}  // namespace Game
