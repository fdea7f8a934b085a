#include "game/park/FreeTicketCollect.h"

#include "game/park/FreeTickets.h"
#include "game/park/gains/Gains.h"
#include "game/scenes/BaseScene.h"
#include "game/sound/Sfx.h"
#include "protocol/reward.pb.h"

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
    const Engine::Task<Engine::Result<>> collecting = FreeTickets::Instance().Collect();
    const Engine::Result<> collected = co_await collecting;
    UpdateState();
    if (!collected) co_return;
    PlaySFX("sfx_ui_btn_collect_money");
    Gains::Collect(protos::AWARD_TICKETS, Object().Position());
}

}  // namespace Game
