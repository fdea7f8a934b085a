#pragma once

#include <memory>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/match3/level/Goals.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

enum class GoalUiDisplayType { ShowGoalAmount, ShowGoalAmountRemaining, ShowCompleteStatus };

// One goal of the level at the top of the screen: what to collect, how much of it is missing, and a tick when
// nothing is. Collected pieces fly to it.
class GoalUiElement : public Engine::Component {
public:
    static auto Fields() {
        using Self = GoalUiElement;
        return Engine::Members<&Self::image, Engine::Optional(&Self::amountText),
                               Engine::Optional(&Self::tick), Engine::Optional(&Self::crossImage),
                               &Self::particleHitSfx>();
    }

    void Fill(GameBoard& newBoard, std::shared_ptr<Goal> newGoal,
              GoalUiDisplayType displayType = GoalUiDisplayType::ShowGoalAmountRemaining);
    // Shows what the level has counted by now.
    void UpdateGoalData();

    const Goal* CurrentGoal() const { return goal.get(); }
    // Where flights end: a place in the world behind the picture.
    Engine::SceneObject& Target();

private:
    void Complete();
    void ShowPictureAndAmount();
    // What stands there for so much to collect.
    std::string TextOf(int amount) const;
    void ShowStatus(bool isReached);

    Engine::Handle<Engine::Image> image;
    Engine::Handle<Engine::Label> amountText;
    Engine::Handle<Engine::SceneObject> tick;
    // For a goal that was missed.
    Engine::Handle<Engine::SceneObject> crossImage;
    std::string particleHitSfx;

    GameBoard* board = nullptr;
    Engine::Handle<Engine::SceneObject> target;
    std::shared_ptr<Goal> goal;
    int currentAmount = 0;
    bool isCompleted = false;
};

}  // namespace Rivoze::Source::Match3
