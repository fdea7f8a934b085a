#include "game/startup/TitleScene.h"

#include <utility>

#include "game/scenes/Transition.h"
#include "game/server/GameInitializer.h"
#include "game/server/Referee.h"

namespace Game {

void TitleScene::StartPlaying() { EnterPark(); }

Engine::Task<> TitleScene::EnterPark() {
    const Engine::Handle<TitleScene> self(*this);
    const Engine::Task<> preparing = GameInitializer::Instance().WhenReady();
    co_await preparing;
    // Whoever is impatient presses twice.
    if (!self || std::exchange(hasEntered, true)) co_return;
    // The last run may have ended while the player still watched the end of a won level.
    Referee::Instance().FinishLastRunsLevel();
    Transition::LoadLevel("BusinessScene", 0.8f);
}

}  // namespace Game
