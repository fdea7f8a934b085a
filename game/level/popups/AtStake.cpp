#include "game/level/popups/AtStake.h"

#include "engine/core/Format.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source {

void AtStake::WhenEnabled() {
    const Game::GlobalManager& game = Game::GlobalManager::Instance();
    entryFeeText->SetText(Engine::Format("{0:N0}", game.entryFee.GetEntryFee()));
    streakInfoSection->SetActive(game.featureUnlockData.FeatureUnlocked(Game::FeatureNames::FireStreak) &&
                                 game.playerData.butlerStreak.Balance() > 0);
}

}  // namespace Rivoze::Source
