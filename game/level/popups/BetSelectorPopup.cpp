/*
 * Sets up the popup once on creation: what is open to the player decides which groups show, how
 * tall the panel is and which bets can be chosen. The chosen bet lives in playerData.lastBet, not
 * in the popup, and SetBetLevel is the one place here that writes it, together with the texts that
 * depend on it. Whether a GameScene exists tells a retry after a loss from a start at home.
 */
#include "game/level/popups/BetSelectorPopup.h"

#include <array>

#include "game/level/GameScene.h"
#include "game/level/popups/PreLevelPowerup.h"
#include "game/level/popups/StreakView.h"
#include "game/match3/level/LevelFile.h"
#include "game/sound/Sfx.h"
#include "game/state/AllBuilt.h"
#include "game/ui/DifficultyLook.h"
#include "game/ui/NumberText.h"

namespace Rivoze::Source::Match3 {

using Game::FeatureNames;
using Game::GlobalManager;

void BetSelectorPopup::WhenCreated() {
    Popup::WhenCreated();
    const GlobalManager& game = GlobalManager::Instance();
    const int maxBetLevel = MaxBetLevel();
    const bool hasBets = maxBetLevel > 1;
    betInfoGroup->SetActive(hasBets);
    streak->SetActive(StreakView::IsNear());
    // The height gives up the room of hidden parts: without bets and streak the panel loses 200 +
    // 309 = 509, and after a loss it gains 60, when the subtitle shows too.
    panel->SetHeight(panel->Size().y - (hasBets ? 0 : 200) - (StreakView::IsNear() ? 0 : 309) +
                     (IsAfterLoss() ? 60 : 0));
    // A bet that has been closed again must not be charged.
    SetBetLevel(std::clamp(game.playerData.lastBet.Get(), 1, maxBetLevel));

    const auto& features = game.featureUnlockData;
    const bool hasPowerups = features.FeatureUnlocked(FeatureNames::PreLevelPowerUps);
    for (const auto& powerup : powerups) hasPowerups ? powerup->Unlock() : powerup->Lock();
    if (!hasPowerups) {
        const int opensAfter = features.GetFeatureUnlockLevel(FeatureNames::PreLevelPowerUps);
        powerupsText->SetText("unlock_after_level", opensAfter);
        // A negative unlock level hides the text instead of naming a level.
        powerupsText->Object().SetActive(opensAfter >= 0);
    }
    ShowTitles();
}

bool BetSelectorPopup::IsAfterLoss() const { return FindScene<GameScene>(); }

void BetSelectorPopup::ShowTitles() {
    const Game::TournamentRound& round = GlobalManager::Instance().round;
    const int level = GlobalManager::Instance().GetLevelLoadNumber();
    // In a tournament round the titles count rounds, while the difficulty below still goes by the
    // level to be loaded.
    const int number = round ? round.number : level;
    subTitleText->Object().SetActive(IsAfterLoss());
    if (IsAfterLoss()) {
        mainTitleText->SetText("try_again");
        subTitleText->SetText(round ? "round_failed" : "level_failed", number);
    } else {
        mainTitleText->SetText(round ? "round_number" : "level_number", number);
    }
    if (const auto difficulty = LevelFile::DifficultyOf(std::to_string(level)))
        Game::DifficultyLook::Apply(Object(), *difficulty);
}

int BetSelectorPopup::MaxBetLevel() {
    using enum Rules::StarProgressionTrailRewardType;
    // Where coins have no use, points are what one bets for.
    if (Game::HasBuiltAll() && !GlobalManager::Instance().round.TakesBets()) return 1;
    const Rules::StarProgressionTrail trail = GlobalManager::Instance().StarTrail();
    // Tested from the highest down, so the 4X unlock opens all three bets without asking for the
    // 2X one.
    if (trail.IsFeatureUnlock(UnlockBetSelector4X)) return 3;
    return trail.IsFeatureUnlock(UnlockBetSelector2X) ? 2 : 1;
}

void BetSelectorPopup::IncrementBetMultiplier() {
    Game::PlaySFX("sfx_ui_btn_multiplier_click");
    // With three bets open, 1 leads to 2, 2 to 3, and 3 % 3 + 1 back to 1. With one open the
    // result is 1 whatever was stored.
    const int level = GlobalManager::Instance().playerData.lastBet.Get() % MaxBetLevel() + 1;
    SetBetLevel(level);
    if (level > 1) Game::PlaySFX(level == 2 ? "sfx_ui_btn_multiplier_two_x" : "sfx_ui_btn_multiplier_four_x");
}

// The level must lie between 1 and 3, as level - 1 indexes the table below without a check.
// Callers keep to this by staying within MaxBetLevel.
void BetSelectorPopup::SetBetLevel(int level) {
    struct Bet {
        const char* nameKey;
        const char* nameInRoundKey;
        const char* descriptionKey;
    };
    constexpr std::array<Bet, 3> bets{
        {{"bet_single", "round_bet_single", "bet_single_description"},
         {"bet_double", "round_bet_double", "bet_double_description"},
         {"bet_quadruple", "round_bet_quadruple", "bet_quadruple_description"}}};
    GlobalManager& game = GlobalManager::Instance();
    game.playerData.lastBet.Set(level);
    betItemText->SetText(std::to_string(game.entryFee.GetMultiplier(level)) + "x");
    const Bet& bet = bets[static_cast<std::size_t>(level) - 1];
    betNameText->SetText(game.round ? bet.nameInRoundKey : bet.nameKey);
    betDescriptionText->SetText(bet.descriptionKey);
    betCostText->SetText(Game::NumberText(game.entryFee.GetEntryFee()));
}

void BetSelectorPopup::ExplainBets() {
    OpenDialog(GlobalManager::Instance().round ? "level/popups/RoundBetInfo" : "level/popups/BetInfo");
}

void BetSelectorPopup::OnPlayPressed() {
    // The tournament may have ended since the bet was chosen.
    if (GlobalManager::Instance().playerData.lastBet.Get() > MaxBetLevel()) SetBetLevel(MaxBetLevel());
    // If PlayLevel returns false the popup stays open, with the bet as it was chosen.
    if (Scene<LevelEntryScene>().PlayLevel()) Close();
}

void BetSelectorPopup::ExitToMenu() {
    Close();
    // At home there is no GameScene, and closing is all there is to do.
    if (auto* level = FindScene<GameScene>()) level->LeaveLostLevel();
}

}  // namespace Rivoze::Source::Match3
