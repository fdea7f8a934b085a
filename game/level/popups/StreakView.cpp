/*
 * Draws the win streak as slots, ticks, bars and a message whenever the component is enabled. If
 * the current streak is zero, the last active one is drawn instead, and Drain then takes it away
 * slot by slot until the row agrees with the stored value.
 */
#include "game/level/popups/StreakView.h"

#include "engine/async/Waits.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

using Game::GlobalManager;

// Puts the question as if the player were four levels further on: at level 6 it asks about level
// 10.
bool StreakView::IsNear() {
    const GlobalManager& game = GlobalManager::Instance();
    constexpr int levelsAhead = 4;
    return game.featureUnlockData.FeatureUnlocked(Game::FeatureNames::Streak,
                                                  game.playerData.matchLevel.Get() + levelsAhead);
}

void StreakView::WhenEnabled() {
    const GlobalManager& game = GlobalManager::Instance();
    const Game::PlayerData& player = game.playerData;
    if (!game.featureUnlockData.FeatureUnlocked(Game::FeatureNames::Streak)) {
        Show(0);
        message->SetText("unlock_after_level",
                         game.featureUnlockData.GetFeatureUnlockLevel(Game::FeatureNames::Streak));
        return;
    }
    // One that was lost by leaving a level hasn't been seen to go yet.
    const int held = player.streak.Get();
    const int streak = held > 0 ? held : player.lastActiveStreak.Get();
    Show(streak);
    // This runs for a streak that still stands, too: Drain waits until the stored value falls
    // below the one shown.
    if (streak > 0) Start(Drain(streak));
}

void StreakView::Show(int streak) {
    for (int i = 0; i < static_cast<int>(slots.size()); ++i) {
        const bool isEarned = i < streak;
        slots[i]->SetSprite(isEarned ? "ui/slot-active" : "ui/slot");
        ticks[i]->SetActive(isEarned);
        // A bar fills together with the slot after it: a streak of 2 fills the first bar only.
        if (i > 0) bars[i - 1]->SetAmount(isEarned ? 1 : 0);
    }
    const int missing = static_cast<int>(slots.size()) - streak;
    message->SetText(streak == 0    ? "streak_begin"
                     : missing == 1 ? "streak_one_more"
                     : missing > 1  ? "streak_go_on"
                                    : "streak_complete");
}

Engine::Routine StreakView::Drain(int streak) {
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    const Game::Stored<int>& now = player.streak;
    while (now.Get() >= streak) co_await Engine::NextFrame();
    // Who is in a hurry isn't shown it again.
    player.lastActiveStreak.Set(0);
    while (streak > now.Get()) {
        co_await Engine::Seconds(0.35f);
        Game::PlaySFX("sfx_ui_menu_streak_lost");
        Show(--streak);
    }
    // Each Show sets a message of its own, so this one has to follow the last step.
    message->SetText("streak_lost");
}

}  // namespace Rivoze::Source::Match3
