#pragma once

#include <vector>

#include "engine/ui/Label.h"

namespace Game {

// The way into the next level: its number, on a button in the colour of its difficulty. Who has won all
// levels reads that more are coming.
class LevelButton : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&LevelButton::levelValueLabel, &LevelButton::whenPlayable,
                               &LevelButton::comingSoonLabel, &LevelButton::feeTag, &LevelButton::feeText>();
    }

    // New players go straight into their first levels, without the dialog that tells the price.
    static constexpr int lastWithoutChoice = 5;

    void SetLevelNumber(int level);
    // The same, for all to see.
    void MoveOnTo(int level);

private:
    Engine::Handle<Engine::Label> levelValueLabel;
    std::vector<Engine::Handle<Engine::SceneObject>> whenPlayable;
    Engine::Handle<Engine::SceneObject> comingSoonLabel, feeTag;
    Engine::Handle<Engine::Label> feeText;
};

}  // namespace Game
