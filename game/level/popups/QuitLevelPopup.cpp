#include "game/level/popups/QuitLevelPopup.h"

#include "game/level/GameScene.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

void QuitLevelPopup::WhenCreated() {
    Popup::WhenCreated();
    Game::PlaySFX("sfx_celebration_leave_game");
}

void QuitLevelPopup::OnLeaveLevelPressed() {
    Game::PlayerData& player = Game::GlobalManager::Instance().playerData;
    player.lastActiveButlerStreak.Set(player.butlerStreak.Get());
    player.butlerStreak.Set(0);
    player.currentWinStreak.Set(0);
    Game::PlaySFX("sfx_celebration_lose");
    Close();
    Scene<GameScene>().LeaveLevel(true);
}

}  // namespace Rivoze::Source::Match3
