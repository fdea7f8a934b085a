/*
 * Reads the entry fee and the fire streak from the global game state each time the component is
 * enabled, so nothing here follows a change made while it is showing.
 */
#include "game/level/popups/AtStake.h"

#include "game/state/GlobalManager.h"
#include "game/ui/NumberText.h"

namespace Rivoze::Source::Match3 {

void AtStake::WhenEnabled() {
    const Game::GlobalManager& game = Game::GlobalManager::Instance();
    entryFeeText->SetText(Game::NumberText(game.entryFee.GetEntryFee()));
    const int streak = game.playerData.streak.Get();
    streakInfoSection->SetActive(game.featureUnlockData.FeatureUnlocked(Game::FeatureNames::Streak) &&
                                 streak > 0);
    streakText->SetText(std::to_string(streak));
    // A streak of 1 shows gifts 0 and 1; a streak of 0 still leaves gift 0 on.
    for (std::size_t i = 0; i < gifts.size(); ++i) gifts[i]->SetActive(static_cast<int>(i) <= streak);
}

}  // namespace Rivoze::Source::Match3
