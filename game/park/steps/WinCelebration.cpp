#include "game/park/steps/WinCelebration.h"

#include "game/state/GlobalManager.h"

namespace Game {

bool WinCelebration::IsDue() const { return GlobalManager::Instance().playerData.triggerM3RackUp.Get(); }

Engine::Routine WinCelebration::Show() {
    GlobalManager& game = GlobalManager::Instance();
    game.playerData.triggerM3RackUp.Set(false);
    levelButton->SetLevelNumber(game.playerData.lastMatchLevelPlayed.Get());
    Engine::Routine dialog = ShowWithout(hidden, ShowDialog("level/popups/Win"));
    co_await dialog;
    levelButton->MoveOnTo(game.GetLevelLoadNumber());
    hasCelebrated = true;
}

}  // namespace Game
