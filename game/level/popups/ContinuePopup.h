#pragma once

#include "engine/ui/Label.h"
#include "game/level/GoalUiElement.h"
#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace Rivoze::Source::Match3 {

class GameScene;

// Offers more moves for tickets when a level has run out of them. Each time in one level they cost more.
class ContinuePopup : public Game::Popup {
public:
    static auto Fields() { return Popup::Fields() + Engine::Members<&ContinuePopup::continueCostText>(); }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&ContinuePopup::OnContinuePressed>();
    }

    void OnContinuePressed();
    // They are paid for, in whichever way.
    void Continue();

    bool RequiresBackgroundPanelBlock() const override { return false; }
    void WhenCreated() override;

protected:
    void SendExtraMovesAnalytic(bool accepted) const;

private:
    Engine::Handle<Engine::Label> continueCostText;
};

// The first offer. It shows how little is missing.
class NoMovesPopup : public ContinuePopup {
public:
    static auto Fields() {
        using Self = NoMovesPopup;
        return ContinuePopup::Fields() +
               Engine::Members<&Self::titleText, &Self::comfortText, &Self::missingGoals>();
    }
    static auto Operations() {
        return ContinuePopup::Operations() + Engine::Members<&NoMovesPopup::OnCloseButtonPressed>();
    }

    void OnCloseButtonPressed();

    void WhenCreated() override;

private:
    void ShowMissingGoals();

    Engine::Handle<Vuderaz::Localization::LocalizedText> titleText, comfortText;
    std::vector<Engine::Handle<GoalUiElement>> missingGoals;
};

// The second one tells what it costs to leave. Who leaves has lost.
class ConfirmLosePopup : public ContinuePopup {
public:
    static auto Operations() {
        return ContinuePopup::Operations() + Engine::Members<&ConfirmLosePopup::OnClosePressed>();
    }

    void OnClosePressed();

    void WhenCreated() override;
};

}  // namespace Rivoze::Source::Match3
