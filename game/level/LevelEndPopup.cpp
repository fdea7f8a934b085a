/*
 * Passes the choice made after a lost level on to its parent scene, which must be a GameScene.
 */
#include "game/level/LevelEndPopup.h"

#include "game/level/GameScene.h"

namespace Rivoze::Source::Match3 {

void LevelEndPopup::PlayAgain() {
    Close();
    static_cast<GameScene&>(*parentScene).PlayLevel();
}

void LevelEndPopup::Leave() { static_cast<GameScene&>(*parentScene).LeaveLevel(false); }

}  // namespace Rivoze::Source::Match3
