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
                               &LevelButton::comingSoonLabel>();
    }

    void SetLevelNumber(int level);
    // The same, for all to see.
    void MoveOnTo(int level);

private:
    Engine::Handle<Engine::Label> levelValueLabel;
    std::vector<Engine::Handle<Engine::SceneObject>> whenPlayable;
    Engine::Handle<Engine::SceneObject> comingSoonLabel;
};

}  // namespace Game
