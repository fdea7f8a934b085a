#include "game/startup/TitleScene.h"

#include "game/level/LevelFinish.h"
#include "game/scenes/Transition.h"
#include "game/state/GlobalManager.h"

namespace Game {

void TitleScene::StartPlaying() {
    // The last run may have ended while the player still watched the end of a won level.
    Rivoze::Source::Match3::LevelFinish::BookSecuredWin();
    const bool isNew = GlobalManager::Instance().playerData.matchLevel.Balance() == 1;
    Transition::LoadLevel(isNew ? "GameScene" : "BusinessScene", 0.8f, {1, 1, 1, 1});
}

}  // namespace Game
