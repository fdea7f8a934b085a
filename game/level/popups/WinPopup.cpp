/*
 * Fills the dialog after a win in two stages. WhenCreated reads the player's data, sets texts and
 * hides rows that have nothing to tell; FirstFrame then fits the panel to what is left and starts
 * the counting. The feature meter runs as a routine of its own: it fills by one step, and if the
 * won level opened a feature, it waits for the continue button and then puts that feature in place
 * of the awards.
 */
#include "game/level/popups/WinPopup.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "engine/core/Format.h"
#include "engine/text/TextStyles.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UiRect.h"
#include "game/level/FeatureNews.h"
#include "game/level/popups/StreakView.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"
#include "localization/Localizer.h"

namespace Rivoze::Source::Match3 {

using Game::FeatureNames;
using Game::GlobalManager;
using Vuderaz::Localization::Localizer;

namespace {

// The key of a feature's name.
std::string NameKey(const std::string& feature) {
    // Features whose name isn't itself the text key; for the others NameKey returns the name
    // unchanged.
    static const std::pair<std::string_view, const char*> ownNames[] = {
        {FeatureNames::PreLevelPowerUps, "pre_level_powerups_name"},
        {FeatureNames::Dart, "dart_booster_name"},
        {FeatureNames::SquirtGun, "squirt_gun_booster_name"},
        {FeatureNames::Mallet, "mallet_booster_name"},
        {FeatureNames::Twister, "tornado_booster_name"},
        {FeatureNames::Leagues, "glimmerdale_tournament"},
    };
    for (const auto& [name, key] : ownNames) {
        if (name == feature) return key;
    }
    return feature;
}

}  // namespace

void WinPopup::WhenCreated() {
    Popup::WhenCreated();
    Game::PlaySFX("sfx_celebration_rewardscreen");
    const Game::PlayerData& player = GlobalManager::Instance().playerData;
    const int wonLevel = player.lastMatchLevelPlayed.Get();
    const int wonRound = player.lastRoundPlayed.Get();
    // A round number above zero goes before the level number.
    wonRound > 0 ? title->SetText("round_number_won", wonRound)
                 : title->SetText("level_number_won", wonLevel);
    ShowGains();
    SetStreak(player.streak.Get());
    SetNewFeatureMeter(wonLevel);
}

void WinPopup::ShowGains() {
    const GlobalManager& game = GlobalManager::Instance();
    const Game::PlayerData& player = game.playerData;
    // What events and purchases add meanwhile has dialogs of its own.
    tickets = std::min(player.levelTickets.Get(), player.ticketDelta.Get());
    // The smaller of the two counts: 50 coins from the level and a delta of 80 show 50.
    coins = std::min(player.levelCoins.Get(), player.coinDelta.Get());
    ticketsAward->SetActive(tickets > 0);
    coinsAward->SetActive(coins > 0);
    ticketsText->ShowAtOnce(0);
    coinsText->ShowAtOnce(0);

    // The level reported what it collected; the bins get it as often as the bet says.
    const Game::BinPieces& collected = player.requestBinDeltas;
    const int pieces[] = {collected.shields, collected.attack, collected.raid, collected.arcade};
    // Without any pieces the whole row goes, and the bins are given no numbers.
    if (std::ranges::all_of(pieces, [](int count) { return count == 0; })) return SpareRow(*binsRoot);
    const int bet = game.entryFee.GetMultiplier();
    // Three shields at a multiplier of 2 show as 6. The order of the bins has to be that of the
    // pieces, and there may be no more than four.
    for (std::size_t i = 0; i < bins.size(); ++i) bins[i]->Show(pieces[i] * bet);
}

void WinPopup::SpareRow(Engine::SceneObject& row) {
    row.SetActive(false);
    Grow(-Engine::UiRect::Of(row)->Size().y);
}

// Moving by half the added height keeps the upper edge in place if the pivot is in the middle: 100
// more in height moves the panel by 50. A negative height shrinks it the same way.
void WinPopup::Grow(float height) {
    panel->SetHeight(panel->Size().y + height);
    panel->SetAnchoredPosition(panel->AnchoredPosition() - Engine::Vec2{0, height / 2});
}

void WinPopup::FirstFrame() {
    // There is room for one of them.
    const int rows = event->IsActiveSelf() + newFeatureMeter->IsActiveSelf();
    // Both rows add one row's height, a single one changes nothing, and none takes one away. This
    // comes after WhenCreated, which decides whether the meter is active.
    Grow(static_cast<float>(rows - 1) * Engine::UiRect::Of(*event)->Size().y);
    Start(CountGains());
}

Engine::Routine WinPopup::CountGains() {
    // The panel is there first.
    co_await Engine::Seconds(0.4f);
    ticketsText->Show(tickets);
    coinsText->Show(coins);
    for (const auto& bin : bins) bin->CountUp();
}

void WinPopup::SetStreak(int streak) {
    // Three cases: far from being open, the row around the numbers is spared; nearly open, the
    // unlock level is shown; open, the flames are.
    if (!StreakView::IsNear()) return SpareRow(*streakNumbers->Parent());
    const Game::FeatureUnlockData& features = GlobalManager::Instance().featureUnlockData;
    const bool isOpen = features.FeatureUnlocked(FeatureNames::Streak);
    streakNumbers->SetActive(isOpen);
    for (std::size_t i = 0; i < streakFlames.size(); ++i)
        streakFlames[i]->SetActive(static_cast<int>(i) < streak);
    streakUnlockText->Object().SetActive(!isOpen);
    streakUnlockText->SetTokens(features.GetFeatureUnlockLevel(FeatureNames::Streak));
}

void WinPopup::SetNewFeatureMeter(int wonLevel) {
    const std::vector<Game::FeatureUnlockInfo> features = FeatureNews::All();
    int before = 0;
    const Game::FeatureUnlockInfo* target = nullptr;
    // The features have to come by rising unlock level, so that `before` ends as the nearest one
    // below the won level and `target` as the first one not below it. One that opens at exactly
    // the won level takes precedence.
    for (const Game::FeatureUnlockInfo& feature : features) {
        if (feature.unlockLevel < wonLevel) {
            before = feature.unlockLevel;
        } else if (!target || feature.unlockLevel == wonLevel) {
            target = &feature;
        }
    }
    newFeatureMeter->SetActive(target != nullptr);
    if (!target) return;

    hasNewFeature = target->unlockLevel == wonLevel;
    // The meter counts from the previous feature to the next. With features at levels 5 and 10,
    // winning level 8 starts at 2 of 5 and fills to 3; winning level 10 starts at 4 and completes
    // it.
    const int start = wonLevel - 1 - before, end = target->unlockLevel - before;
    newFeatureProgressText->SetText(Engine::Format("{0} / {1}", start, end));
    newFeatureIcon->SetSprite(target->icon);
    const auto name = Localizer::Localize(NameKey(target->name));
    // Only English writes all words of a name large.
    const bool isEnglish = Engine::TextStyles::Current().language.starts_with("en");
    newFeatureNameText->SetTokens(isEnglish ? name.ToTitleCase() : name);
    unlockedIcon->SetSprite(target->icon);
    unlockedNameText->SetText(NameKey(target->name));
    newFeatureBar->Get<Engine::Slider>()->SetRange(0, static_cast<float>(end));
    newFeatureBar->SetAtOnce(static_cast<float>(start));
    // `target` points into the local list, which is gone when the routine goes on, so it gets
    // plain numbers.
    Start(FillMeter(start, end));
}

Engine::Routine WinPopup::FillMeter(int start, int end) {
    if (hasNewFeature) {
        while (!isContinuePressed) co_await Engine::NextFrame();
    } else {
        co_await Engine::Seconds(1.5f);
    }
    Game::PlaySFX("sfx_celebration_new_feature_unlock_bar_fill");
    newFeatureBar->FillTo(static_cast<float>(start + 1));
    // The number changes only when the bar has had its time to fill.
    co_await Engine::Seconds(newFeatureBar->seconds);
    newFeatureProgressText->SetText(Engine::Format("{0} / {1}", start + 1, end));
    co_await Engine::Seconds(0.1f);
    if (hasNewFeature) PresentFeature();
}

void WinPopup::PresentFeature() {
    Game::PlaySFX("sfx_celebration_feature_rewards_start");
    awards->SetActive(false);
    continueButton->SetActive(false);
    unlocked->SetActive(true);
}

void WinPopup::OnContinueClicked() {
    if (!hasNewFeature) {
        Game::PlaySFX("sfx_celebration_new_feature_unlock_continue");
        // Without a new feature the dialog closes at once. Otherwise the first press only sets the
        // flag that FillMeter waits for, and `exchange` makes further presses do nothing.
        Close();
    } else if (!std::exchange(isContinuePressed, true)) {
        Game::PlaySFX("sfx_celebration_new_feature_unlock_collect");
    }
}

}  // namespace Rivoze::Source::Match3
