#include "game/startup/TitleScene.h"

#include "game/scenes/Transition.h"
#include "game/server/Referee.h"
#include "game/state/GlobalManager.h"

namespace Game {

void TitleScene::StartPlaying() {
    // The last run may have ended while the player still watched the end of a won level.
    Referee::Instance().FinishLastRunsLevel();
    const bool isNew = GlobalManager::Instance().playerData.matchLevel.Get() == 1;
    Transition::LoadLevel(isNew ? "GameScene" : "BusinessScene", 0.8f);
}

}  // namespace Game
