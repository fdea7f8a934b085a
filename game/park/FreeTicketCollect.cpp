#include "game/park/FreeTicketCollect.h"

#include "engine/core/Clock.h"
#include "engine/ui/motion/Motion.h"
#include "game/park/CurrencyMeter.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Game {

bool FreeTicketCollect::IsCollectable() const {
    const auto ready = readyAt.Read();
    return !ready || *ready <= Engine::Clock::Current().UtcNow();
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
    const auto pause =
        std::chrono::duration_cast<Engine::TimeSpan>(std::chrono::duration<float>(hours * 3600));
    readyAt.Write(Engine::Clock::Current().UtcNow() + pause);
    UpdateState();
    for (CurrencyMeter* meter : Object().Root().GetAllInChildren<CurrencyMeter>())
        meter->CollectFrom(Object().Position());
    AnalyticsHandler::Instance().SendEvent("FreeTicketsCollected", {{"tickets", std::to_string(tickets)}});
}

}  // namespace Game
