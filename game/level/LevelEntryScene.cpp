/*
 * Takes the player from the bet to the level's beginning. PlayLevel turns away a second press and
 * a player short of tickets, then starts EnterNextLevel, which waits for OpenLevel, has TicketShop
 * enter the level and only then calls the subclass's BeginLevel. A failed opening stops before the
 * fee.
 */
#include "game/level/LevelEntryScene.h"

#include "game/scenes/Transition.h"
#include "game/server/Referee.h"
#include "game/server/TicketShop.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"
#include "game/ui/LoadingWheel.h"
#include "game/ui/TextPopup.h"

namespace Rivoze::Source::Match3 {

using Game::GlobalManager;
using Game::TicketShop;

Game::Popup* LevelEntryScene::OpenBetSelector() {
    GlobalManager& game = GlobalManager::Instance();
    Game::PlayerData& player = game.playerData;
    // A bet that the player can't pay is not offered first.
    const bool isTooDear = player.tickets.Get() < game.entryFee.GetEntryFee();
    // A bet of 5 that costs too much goes back to 1. A bet of 1 stays, even if that is too dear as
    // well.
    if (isTooDear && player.lastBet.Get() > 1) player.lastBet.Set(1);
    return OpenPopup("level/popups/BetSelector");
}

void LevelEntryScene::OpenOutOfTicketsMenu() {
    const GlobalManager& game = GlobalManager::Instance();
    // Who can't pay a level at all isn't told to win one.
    const bool canPlay = game.playerData.tickets.Get() >= game.entryFee.GetBaseEntryFee();
    OpenPopup<Game::TextPopup>("level/popups/OutOfTickets", [canPlay](Game::TextPopup& dialog) {
        dialog.text->SetText(canPlay ? "out_of_tickets_message" : "no_tickets_message");
    });
}

void LevelEntryScene::OpenTicketShop() {
    if (!OpenPopup("store/Store")) OpenOutOfTicketsMenu();
}

bool LevelEntryScene::PlayLevel() {
    // A second press must not pay a second time.
    if (isEntering || Game::Transition::IsUnderWay()) return false;
    if (!TicketShop::CanEnterLevel()) {
        OpenTicketShop();
        return false;
    }
    Game::PlaySFX("sfx_ui_btn_play");
    Start(EnterNextLevel());
    // True says only that entering has started; the opening may still fail.
    return true;
}

Engine::Routine LevelEntryScene::EnterNextLevel() {
    isEntering = true;
    const Engine::Task<Engine::Result<>> opening =
        OpenLevel(GlobalManager::Instance().entryFee.GetMultiplier());
    Game::LoadingWheel::ShowDuring(opening);
    const Engine::Result<> opened = co_await opening;
    // Cleared before the result is looked at, so that the player can press again after a failure.
    isEntering = false;
    if (!opened) co_return;
    TicketShop::EnterLevel();
    BeginLevel();
}

Engine::Task<Engine::Result<>> LevelEntryScene::OpenLevel(int bet) {
    return Game::Referee::Instance().StartLevel(bet);
}

}  // namespace Rivoze::Source::Match3
