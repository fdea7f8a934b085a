#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Tokens.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "game/match3/board/BoardScene.h"
#include "localization/LocalizedText.h"

namespace Rivoze::Source::Match3 {

class GoalUiElement;

// The top of the level's screen: the level's number, moves or time left, and the goals. It takes the colours
// of the level's difficulty.
class GameUi : public Engine::Component, public BoardDisplay {
public:
    static auto Fields() {
        using Self = GameUi;
        return Engine::Members<&Self::goals, &Self::tickets, &Self::levelNumberText, &Self::limitTitleText,
                               &Self::limitText, &Self::ticketsText, &Self::settingsButton>();
    }

    void Init(GameBoard& newBoard) override;
    void ShowLimit() override;
    void ShowTickets(int amount) override;
    Engine::Vec3 LimitTextPos() const override;
    void LetPause(bool canPause) { settingsButton->SetInteractable(canPause); }
    // Moves or seconds that were bought fly to the others.
    void WelcomeExtra(int amount);
    // Makes room for something else, as long as anybody wants it.
    Engine::Token MakeRoom() { return guests.Take(); }
    // What the main camera sees behind an element of the interface.
    static Engine::Vec3 PlaceInWorld(const Engine::SceneObject& element);

    Engine::SceneObject* TicketsTarget() override;
    Engine::SceneObject* GoalTarget(CandyColor color) override;
    Engine::SceneObject* GoalTarget(SpecialBlockType type) override;
    Engine::SceneObject* GoalTarget(MovingGoalType type) override;

    void EveryFrame() override;

private:
    void ShowTicketsInsteadOfLimit(bool shows);
    template <class GoalKind, class Fits>
    Engine::SceneObject* TargetOf(Fits&& fits) const;

    std::vector<Engine::Handle<GoalUiElement>> goals;
    Engine::Handle<GoalUiElement> tickets;
    Engine::Handle<Vuderaz::Localization::LocalizedText> levelNumberText, limitTitleText;
    Engine::Handle<Engine::Label> limitText, ticketsText;
    Engine::Handle<Engine::Control> settingsButton;

    GameBoard* board = nullptr;
    int arriving = 0;  // of the limit, and not yet shown
    Engine::Tokens guests;
};

}  // namespace Rivoze::Source::Match3
