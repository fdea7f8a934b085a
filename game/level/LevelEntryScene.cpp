#include "game/level/LevelEntryScene.h"

#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source {

using Game::GlobalManager;

Game::Popup* LevelEntryScene::OpenBetSelector() {
    GlobalManager& game = GlobalManager::Instance();
    Game::PlayerData& player = game.playerData;
    // A bet that the player can't pay is not offered first.
    const bool isTooDear = player.tickets.Balance() < game.entryFee.GetEntryFee();
    if (isTooDear && player.lastBet.Balance() > 1) player.lastBet.Set(1);
    return Open(betSelectorPopup);
}

bool LevelEntryScene::PayEntryFee() {
    GlobalManager& game = GlobalManager::Instance();
    Game::PlayerData& player = game.playerData;
    const int fee = game.entryFee.GetEntryFee();
    // The first levels can always be played.
    constexpr int lastFreeLevel = 5;
    if (player.tickets.Balance() < fee && player.matchLevel.Balance() > lastFreeLevel) return false;
    player.tickets.Deduct(fee);
    AnalyticsHandler::Instance().CheckOutOfTickets("EnterLevel");
    game.entryFee.entryFeePaid = fee;
    player.continueCount.Set(0);
    player.extraMovesPopUpCount.Set(0);
    return true;
}

}  // namespace Rivoze::Source
