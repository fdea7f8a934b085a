#include "game/park/BusinessScene.h"

#include "game/scenes/Transition.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source {

using Game::GlobalManager;

void BusinessScene::FirstFrame() {
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    if (std::exchange(player.triggerM3RackUp, false)) Open(winPopup);
}

void BusinessScene::OnLevelButtonClicked() {
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    // New players go straight into their levels; bets come later.
    constexpr int lastWithoutBets = 5;
    if (player.matchLevel.Balance() > lastWithoutBets && OpenBetSelector()) return;
    player.newUserFtueComplete.Set(1);
    PlayLevel();
}

void BusinessScene::PlayLevel() {
    if (!PayEntryFee()) {
        OpenOutOfTicketsMenu();
        return;
    }
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    if (player.lastMatchLevelPlayed.Balance() == player.matchLevel.Balance())
        player.lastMatchLevelRetries.Add(1);
    player.lastMatchLevelPlayed.Set(player.matchLevel.Balance());
    Game::PlaySFX("sfx_ui_btn_play");
    Game::SetState("state_match", "game");
    Transition::LoadLevel("GameScene", 0.6f, {1, 1, 1, 1});
}

}  // namespace Rivoze::Source
