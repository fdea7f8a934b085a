#include "game/level/LevelEntryScene.h"

#include "game/scenes/Transition.h"
#include "game/server/ServerWrapper.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/Match3Routes.h"

namespace Rivoze::Source {

using Game::GlobalManager;
using Game::ServerWrapper;

Game::Popup* LevelEntryScene::OpenBetSelector() {
    GlobalManager& game = GlobalManager::Instance();
    Game::PlayerData& player = game.playerData;
    // A bet that the player can't pay is not offered first.
    const bool isTooDear = player.tickets.Balance() < game.entryFee.GetEntryFee();
    if (isTooDear && player.lastBet.Balance() > 1) player.lastBet.Set(1);
    return Open(betSelectorPopup);
}

bool LevelEntryScene::PlayLevel() {
    // A second press must not pay a second time.
    if (Game::Transition::IsUnderWay()) return false;
    const GlobalManager& game = GlobalManager::Instance();
    const Game::PlayerData& player = game.playerData;
    // The first levels can always be played.
    constexpr int lastForAnybody = 5;
    const bool canPay = player.tickets.Balance() >= game.entryFee.GetEntryFee();
    if (!canPay && player.matchLevel.Balance() > lastForAnybody) {
        OpenOutOfTicketsMenu();
        return false;
    }
    Game::PlaySFX("sfx_ui_btn_play");
    EndLastLevel();
    if (!ServerWrapper::UseServer) {
        PayEntryFee();
        BeginLevel();
        return true;
    }
    protos::Match3StartRequest request;
    request.set_bet(game.entryFee.GetMultiplier(player.lastBet.Balance()));
    ServerWrapper::ServerCall(Server::Routes::Match3Routes::Start, request,
                              [self = Engine::Handle<LevelEntryScene>(this)](const auto&) {
                                  if (!self) return;
                                  self->PayEntryFee();
                                  self->BeginLevel();
                              });
    return true;
}

void LevelEntryScene::PayEntryFee() {
    GlobalManager& game = GlobalManager::Instance();
    Game::PlayerData& player = game.playerData;
    const int fee = game.entryFee.GetEntryFee();
    player.tickets.Deduct(fee);
    game.entryFee.entryFeePaid = fee;
    AnalyticsHandler::Instance().CheckOutOfTickets("EnterLevel");
}

}  // namespace Rivoze::Source
