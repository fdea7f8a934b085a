#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/ui/Label.h"
#include "game/match3/level/Level.h"
#include "localization/LocalizedText.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class GoalUiElement;

// The top of the level's screen: the level's number, moves or time left, and the goals. It takes the colours
// of the level's difficulty.
class GameUi : public Engine::Component {
public:
    static auto Fields() {
        using Self = GameUi;
        return Engine::Members<&Self::goals, &Self::tickets, &Self::levelNumberText, &Self::limitTitleText,
                               &Self::limitText, &Self::ticketsText>();
    }

    void Init(GameBoard& newBoard);
    void SetLimit(LimitType type, int limit);
    // What a won level yields, in place of the limit.
    void ShowTickets(int amount);
    Engine::Vec3 LimitTextPos() const;
    // What the main camera sees behind an element of the interface.
    static Engine::Vec3 PlaceInWorld(const Engine::SceneObject& element);

    // Where flights end. None when the level doesn't ask for it.
    GoalUiElement* FindGoal(CandyColor color) const;
    GoalUiElement* FindGoal(ElementType type) const;
    GoalUiElement* FindGoal(SpecialBlockType type) const;
    GoalUiElement* FindGoal(MovingGoalType type) const;
    GoalUiElement* Tickets() const { return tickets.Get(); }
    // One more is asked for.
    void RaiseGoal(ElementType type);

private:
    void ShowTicketsInsteadOfLimit(bool shows);
    template <class GoalKind, class Fits>
    GoalUiElement* Find(Fits&& fits) const;

    std::vector<Engine::Handle<GoalUiElement>> goals;
    Engine::Handle<GoalUiElement> tickets;
    Engine::Handle<Vuderaz::Localization::LocalizedText> levelNumberText, limitTitleText;
    Engine::Handle<Engine::Label> limitText, ticketsText;

    GameBoard* board = nullptr;
};

}  // namespace Rivoze::Source::Match3
