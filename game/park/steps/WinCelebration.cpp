#include "game/park/steps/WinCelebration.h"

#include "game/state/GlobalManager.h"

namespace Game {

bool WinCelebration::IsDue() const { return GlobalManager::Instance().playerData.triggerM3RackUp.Get(); }

Engine::Routine WinCelebration::Show() {
    GlobalManager& game = GlobalManager::Instance();
    game.playerData.triggerM3RackUp.Set(false);
    levelButton->SetLevelNumber(game.playerData.lastMatchLevelPlayed.Get());
    for (const auto& object : hidden) object->SetActive(false);
    Engine::Routine dialog = ShowDialog("level/popups/Win");
    co_await dialog;
    for (const auto& object : hidden) object->SetActive(true);
    levelButton->MoveOnTo(game.GetLevelLoadNumber());
    hasCelebrated = true;
}

}  // namespace Game
