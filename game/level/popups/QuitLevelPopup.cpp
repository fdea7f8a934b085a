/*
 * Asks before a level is given up: opening plays a sound, and agreeing closes the dialog before
 * GameScene is told to give up.
 */
#include "game/level/popups/QuitLevelPopup.h"

#include "game/level/GameScene.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

void QuitLevelPopup::WhenCreated() {
    Popup::WhenCreated();
    Game::PlaySFX("sfx_celebration_leave_game");
}

void QuitLevelPopup::OnLeaveLevelPressed() {
    Game::PlaySFX("sfx_celebration_lose");
    Close();
    Scene<GameScene>().GiveUp();
}

}  // namespace Rivoze::Source::Match3
