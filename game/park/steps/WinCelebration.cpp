#include "game/park/steps/WinCelebration.h"

#include "game/state/GlobalManager.h"

namespace Game {

bool WinCelebration::IsDue() const { return GlobalManager::Instance().playerData.triggerM3RackUp.Get(); }

Engine::Routine WinCelebration::Show() {
    GlobalManager& game = GlobalManager::Instance();
    // Rounds have no numbers of their own.
    const int wonLevel = game.playerData.lastMatchLevelPlayed.Get();
    if (wonLevel < game.playerData.matchLevel.Get()) levelButton->ShowLast(wonLevel);
    co_await ShowWithout(hidden, ShowDialog("level/popups/Win"));
    // Not before: home may be loaded anew meanwhile, as after a lost connection.
    game.playerData.triggerM3RackUp.Set(false);
    levelButton->MoveOn();
    hasCelebrated = true;
}

}  // namespace Game
