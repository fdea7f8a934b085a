#include "game/park/lessons/FreeTicketsFtue.h"

#include "game/park/gains/Gains.h"
#include "game/park/tickets/FreeTickets.h"
#include "game/scenes/BaseScene.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/ui/LoadingWheel.h"

namespace Game {

using Rivoze::Source::AnalyticsHandler;

namespace {

// The player has taken them, and has yet to hear that there will be more.
constexpr int isDone = 1, areTaken = 2;

}  // namespace

bool FreeTicketsFtue::IsDue() const {
    constexpr int fromLevel = 6;
    return ticketsReadyFtueComplete.Get() != isDone &&
           GlobalManager::Instance().playerData.matchLevel.Get() >= fromLevel;
}

Engine::Routine FreeTicketsFtue::Show() {
    if (FreeTickets::Instance().AreReady()) {
        AnalyticsHandler::Instance().SendFTUEAnalytic("FreeTicketsReadyAppears");
        co_await genericOnboarding->AwaitPress("barker_ftue_message_8", *ticketButton);
        ticketsReadyFtueComplete.Set(areTaken);
        AnalyticsHandler::Instance().SendFTUEAnalytic("FtueTicketCollectClicked");
        while (LoadingWheel::IsShown() || BaseScene::CurrentScene->Popups().AnyPopupOpen() ||
               Gains::AreOnTheirWay())
            co_await Engine::NextFrame();
        AnalyticsHandler::Instance().SendFTUEAnalytic("Ftue Free Tickets Collected");
    }
    // Who has fetched them without a lesson needs none.
    if (ticketsReadyFtueComplete.Get() == areTaken) {
        AnalyticsHandler::Instance().SendFTUEAnalytic("FtueTicketsReminder");
        co_await genericOnboarding->TellAbout(ticketButton->Object(), "barker_ftue_message_9");
        genericOnboarding->Close();
    }
    ticketsReadyFtueComplete.Set(isDone);
}

}  // namespace Game
