#include "game/park/tickets/FreeTicketsButton.h"

#include "game/park/tickets/FreeTickets.h"
#include "game/park/tickets/FreeTicketsReveal.h"
#include "game/scenes/BaseScene.h"
#include "game/ui/GenericToast.h"
#include "game/ui/LoadingWheel.h"
#include "game/ui/NumberText.h"

namespace Game {

void FreeTicketsButton::WhenCreated() {
    // Another button may fetch them, or another device.
    FreeTickets::Instance().readyAt.Subscribe(Engine::Handle<FreeTicketsButton>(this),
                                              [this](Engine::DateTime) { UpdateState(); });
    UpdateState();
}

void FreeTicketsButton::FirstFrame() { FreeTickets::Instance().Refresh(); }

void FreeTicketsButton::UpdateState() {
    const FreeTickets& tickets = FreeTickets::Instance();
    const bool areReady = tickets.AreReady();
    whenReady->SetActive(areReady);
    timer->Object().SetActive(!areReady);
    if (!areReady) timer->Setup(tickets.readyAt.Get(), [this] { UpdateState(); });
    if (amount) amount->SetText("+" + NumberText(tickets.Parts().Total()));
}

void FreeTicketsButton::Collect() {
    if (!FreeTickets::Instance().AreReady())
        return BaseScene::CurrentScene->OpenDialog("park/FreeTicketsInfo");
    Start(Fetch());
}

Engine::Routine FreeTicketsButton::Fetch() {
    const Engine::Task<Engine::Result<FreeTicketParts>> collecting = FreeTickets::Instance().Collect();
    LoadingWheel::ShowDuring(collecting);
    const Engine::Result<FreeTicketParts> collected = co_await collecting;
    if (collected) {
        FreeTicketsReveal::Reveal(*collected);
    } else if (FreeTickets::Instance().AreReady()) {
        GenericToast::TellFailure();
    }
}

}  // namespace Game
