#include "game/park/FreeTicketCollect.h"

#include "engine/ui/motion/Motion.h"
#include "game/park/FreeTickets.h"
#include "game/park/gains/Gains.h"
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
    if (!FreeTickets::Instance().Collect()) {
        PlaySFX("sfx_ui_btn_generic_error");
        return Engine::Motion::Squash(timer->Object());
    }
    PlaySFX("sfx_ui_btn_collect_money");
    UpdateState();
    Gains::Collect(protos::AWARD_TICKETS, Object().Position());
}

}  // namespace Game
