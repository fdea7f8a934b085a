#include "game/startup/TitleScene.h"

#include "game/scenes/Transition.h"
#include "game/server/Referee.h"

namespace Game {

void TitleScene::StartPlaying() {
    // The last run may have ended while the player still watched the end of a won level.
    Referee::Instance().FinishLastRunsLevel();
    Transition::LoadLevel("BusinessScene", 0.8f);
}

}  // namespace Game
