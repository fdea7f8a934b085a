#pragma once

#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/UiRect.h"
#include "engine/ui/motion/FillingBar.h"
#include "engine/ui/motion/RollingNumber.h"
#include "game/level/popups/BinGain.h"
#include "game/scenes/Popup.h"
#include "game/state/FeatureUnlockData.h"
#include "localization/LocalizedText.h"

namespace Rivoze::Source::Match3 {

// All that a won level brought, shown back home: tickets, coins, pieces for the bins, the fire streak, and
// how far the next feature is. A feature that the level has opened is presented before the dialog closes.
class WinPopup : public Game::Popup {
public:
    static auto Fields() {
        using Self = WinPopup;
        return Popup::Fields() +
               Engine::Members<&Self::title, &Self::panel, &Self::ticketsAward, &Self::coinsAward,
                               &Self::ticketsText, &Self::coinsText, &Self::binsRoot, &Self::bins,
                               &Self::streakNumbers, &Self::streakFlames, &Self::streakUnlockText,
                               &Self::newFeatureMeter, &Self::newFeatureBar, &Self::newFeatureProgressText,
                               &Self::newFeatureIcon, &Self::newFeatureNameText, &Self::awards,
                               &Self::unlocked, &Self::continueButton, &Self::unlockedIcon,
                               &Self::unlockedNameText, &Self::event>();
    }
    static auto Operations() {
        using Self = WinPopup;
        return Popup::Operations() + Engine::Members<&Self::OnContinueClicked>();
    }

    void OnContinueClicked();

    void WhenCreated() override;
    void FirstFrame() override;

private:
    void ShowGains();
    void SpareRow(Engine::SceneObject& row);
    // With more rows in it the panel ends later.
    void Grow(float height);
    Engine::Routine CountGains();
    void SetStreak(int streak);
    void SetNewFeatureMeter(int wonLevel);
    Engine::Routine FillMeter(int start, int end);
    void PresentFeature();

    Engine::Handle<Vuderaz::Localization::LocalizedText> title;
    Engine::Handle<Engine::UiRect> panel;
    Engine::Handle<Engine::SceneObject> ticketsAward, coinsAward;
    Engine::Handle<Engine::RollingNumber> ticketsText, coinsText;
    Engine::Handle<Engine::SceneObject> binsRoot;
    std::vector<Engine::Handle<BinGain>> bins;  // shields, attack, raid, arcade
    Engine::Handle<Engine::SceneObject> streakNumbers;
    std::vector<Engine::Handle<Engine::SceneObject>> streakFlames;  // one a win, lying over an empty one
    Engine::Handle<Vuderaz::Localization::LocalizedText> streakUnlockText;

    Engine::Handle<Engine::SceneObject> newFeatureMeter;
    Engine::Handle<Engine::FillingBar> newFeatureBar;
    Engine::Handle<Engine::Label> newFeatureProgressText;
    Engine::Handle<Engine::Image> newFeatureIcon, unlockedIcon;
    Engine::Handle<Vuderaz::Localization::LocalizedText> newFeatureNameText, unlockedNameText;
    // What a live event has to tell of the level, if it has.
    Engine::Handle<Engine::SceneObject> event;
    // What was won, and in its place the new feature.
    Engine::Handle<Engine::SceneObject> awards, unlocked, continueButton;

    int tickets = 0, coins = 0;  // that the level has brought, and home has yet to count
    // Opened by the level that was just won.
    bool hasNewFeature = false;
    bool isContinuePressed = false;
};

}  // namespace Rivoze::Source::Match3
