#include "game/level/popups/WinPopup.h"

#include <algorithm>
#include <array>

#include "engine/async/Waits.h"
#include "engine/core/Format.h"
#include "engine/ui/Slider.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source {

using Game::FeatureNames;
using Game::GlobalManager;

namespace {

// The key of a feature's name.
std::string NameKey(const std::string& feature) {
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
    Fill();
}

void WinPopup::Fill() {
    const GlobalManager& game = GlobalManager::Instance();
    const Game::PlayerData& player = game.playerData;
    const int wonLevel = player.matchLevel.Balance() - 1;
    title->SetText("level_number_won", wonLevel);

    const int tickets = player.ticketDelta.Balance(), coins = player.coinDelta.Balance();
    ticketsAward->SetActive(tickets > 0);
    coinsAward->SetActive(coins > 0);
    energyText->SetValue(tickets);
    goldText->SetValue(coins);

    const Game::BinPieces& gains = player.requestBinDeltas;
    const std::array amounts{gains.shields, gains.attack, gains.raid, gains.chance};
    binsRoot->SetActive(std::ranges::any_of(amounts, [](int amount) { return amount > 0; }));
    for (std::size_t i = 0; i < bins.size(); ++i) {
        const bool isOpen = game.featureUnlockData.FeatureUnlocked(bins[i]->feature);
        bins[i]->lock->SetActive(!isOpen);
        bins[i]->content->SetActive(isOpen);
        bins[i]->amount->SetValue(amounts[i]);
    }
    SetFireStreak(player.butlerStreak.Balance());
    SetNewFeatureMeter(wonLevel);
}

void WinPopup::SetFireStreak(int streak) {
    streakRoot->SetActive(
        GlobalManager::Instance().featureUnlockData.FeatureUnlocked(FeatureNames::FireStreak));
    for (int i = 0; i < static_cast<int>(streakFlames.size()); ++i) {
        const bool burns = i < streak;
        streakFlames[i]->SetColor(burns ? Engine::Color{1, 1, 1, 1}
                                        : Engine::Color{0.55f, 0.55f, 0.6f, 0.45f});
    }
}

void WinPopup::SetNewFeatureMeter(int wonLevel) {
    const std::vector<Game::FeatureUnlockInfo> features =
        GlobalManager::Instance().featureUnlockData.GetFeatures();
    int before = 0;
    const Game::FeatureUnlockInfo* target = nullptr;
    for (const Game::FeatureUnlockInfo& feature : features) {
        if (feature.unlockLevel < wonLevel) {
            before = feature.unlockLevel;
        } else if (!target || feature.unlockLevel == wonLevel) {
            target = &feature;
        }
    }
    newFeatureMeter->SetActive(target != nullptr);
    if (!target) return;

    if (target->unlockLevel == wonLevel) newFeature = target->name;
    const int start = wonLevel - 1 - before, end = target->unlockLevel - before;
    newFeatureProgressText->SetText(Engine::Format("{0}/{1}", start, end));
    newFeatureIcon->SetSprite(target->icon);
    newFeatureNameText->SetText(NameKey(target->name));
    unlockedIcon->SetSprite(target->icon);
    unlockedNameText->SetText(NameKey(target->name));
    newFeatureBar->Get<Engine::Slider>()->SetRange(0, static_cast<float>(end));
    newFeatureBar->SetAtOnce(static_cast<float>(start));
    mayFill = newFeature.empty();
    Start(FillMeter(start, end));
}

Engine::Routine WinPopup::FillMeter(int start, int end) {
    co_await Engine::Seconds(1.5f);
    while (!mayFill) co_await Engine::NextFrame();
    Game::PlaySFX("sfx_celebration_new_feature_unlock_bar_fill");
    newFeatureBar->FillTo(static_cast<float>(start + 1));
    co_await Engine::Seconds(newFeatureBar->seconds);
    newFeatureProgressText->SetText(Engine::Format("{0}/{1}", start + 1, end));
    co_await Engine::Seconds(0.1f);
    if (!newFeature.empty()) PresentFeature();
}

void WinPopup::PresentFeature() {
    awards->SetActive(false);
    continueButton->SetActive(false);
    unlocked->SetActive(true);
}

void WinPopup::OnContinueClicked() {
    if (newFeature.empty()) {
        Game::PlaySFX("sfx_celebration_new_feature_unlock_continue");
        Close();
    } else if (!std::exchange(mayFill, true)) {
        Game::PlaySFX("sfx_celebration_new_feature_unlock_collect");
    }
}

void WinPopup::OnCollectFeatureClicked() {
    GlobalManager::Instance().playerData.featureUnlockedName.StoreString(newFeature);
    Close();
}

}  // namespace Rivoze::Source
