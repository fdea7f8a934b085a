#include "game/park/tickets/FreeTicketCollect.h"

#include "game/park/tickets/FreeTickets.h"
#include "game/park/tickets/HourlyBonusPopupController.h"
#include "game/scenes/BaseScene.h"
#include "game/ui/LoadingWheel.h"

namespace Game {

void FreeTicketCollect::UpdateState() {
    const FreeTickets& tickets = FreeTickets::Instance();
    const bool areReady = tickets.AreReady();
    whenReady->SetActive(areReady);
    timer->Object().SetActive(!areReady);
    if (!areReady) timer->Setup(tickets.ReadyAt(), [this] { UpdateState(); });
}

void FreeTicketCollect::Collect() {
    if (!FreeTickets::Instance().AreReady())
        return BaseScene::CurrentScene->OpenDialog("park/FreeTicketsInfo");
    Start(Fetch());
}

Engine::Routine FreeTicketCollect::Fetch() {
    const Engine::Task<Engine::Result<FreeTicketParts>> collecting = FreeTickets::Instance().Collect();
    LoadingWheel::ShowDuring(collecting);
    const Engine::Result<FreeTicketParts> collected = co_await collecting;
    UpdateState();
    if (collected) HourlyBonusPopupController::Reveal(*collected);
}

}  // namespace Game
