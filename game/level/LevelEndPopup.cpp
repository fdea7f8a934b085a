#include "game/level/LevelEndPopup.h"

#include "game/level/GameScene.h"
#include "game/scenes/Transition.h"

namespace Rivoze::Source::Match3 {

void LevelEndPopup::PlayNext() {
    Close();
    // After the last one it goes home.
    if (!static_cast<GameScene&>(*parentScene).PlayNext()) Leave();
}

void LevelEndPopup::PlayAgain() {
    Close();
    auto& scene = static_cast<GameScene&>(*parentScene);
    scene.RestartGame(scene.level, false);
}

void LevelEndPopup::Leave() { Game::Transition::LoadLevel("Title", 0.8f, {1, 1, 1, 1}); }

}  // namespace Rivoze::Source::Match3
