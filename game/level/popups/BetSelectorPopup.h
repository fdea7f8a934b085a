#pragma once

#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace Rivoze::Source::Match3 {

class PreLevelPowerup;

// What stands before a level: its number, the fire streak, special pieces to take along and the bet. At home
// it begins the next level; after a loss it offers another try, or the way home.
class BetSelectorPopup : public Game::Popup {
public:
    static auto Fields() {
        using Self = BetSelectorPopup;
        return Popup::Fields() +
               Engine::Members<&Self::panel, &Self::mainTitleText, &Self::subTitleText, &Self::streak,
                               &Self::powerupsText, &Self::powerups, &Self::betInfoGroup, &Self::betItemText,
                               &Self::betNameText, &Self::betDescriptionText, &Self::betCostText>();
    }
    static auto Operations() {
        using Self = BetSelectorPopup;
        return Popup::Operations() + Engine::Members<&Self::IncrementBetMultiplier, &Self::ExplainBets,
                                                     &Self::OnPlayPressed, &Self::ExitToMenu>();
    }

    // The highest of the bets that are open to the player.
    static int MaxBetLevel();
    // The next of the bets that are open to the player; after the highest comes the lowest.
    void IncrementBetMultiplier();
    void ExplainBets();
    void OnPlayPressed();
    void ExitToMenu();

    void WhenCreated() override;

private:
    bool IsAfterLoss() const;
    void SetBetLevel(int level);
    void ShowTitles();

    Engine::Handle<Engine::UiRect> panel;
    Engine::Handle<Vuderaz::Localization::LocalizedText> mainTitleText, subTitleText, powerupsText;
    std::vector<Engine::Handle<PreLevelPowerup>> powerups;
    Engine::Handle<Engine::SceneObject> streak, betInfoGroup;
    Engine::Handle<Engine::Label> betItemText, betCostText;
    Engine::Handle<Vuderaz::Localization::LocalizedText> betNameText, betDescriptionText;
};

}  // namespace Rivoze::Source::Match3
