#include "game/level/popups/AtStake.h"

#include "game/state/GlobalManager.h"
#include "game/utils/NumberLocalizationExtensions.h"

namespace Rivoze::Source {

using Global::Scripts::Utils::NumberLocalizationExtensions;

void AtStake::WhenEnabled() {
    const Game::GlobalManager& game = Game::GlobalManager::Instance();
    entryFeeText->SetText(
        NumberLocalizationExtensions::LocalizeIntegralNoDecimals(game.entryFee.GetEntryFee()));
    streakInfoSection->SetActive(game.featureUnlockData.FeatureUnlocked(Game::FeatureNames::FireStreak) &&
                                 game.playerData.butlerStreak.Get() > 0);
}

}  // namespace Rivoze::Source
