#pragma once

#include "engine/ui/Label.h"

namespace Game {

// The way into the next level: its number, on a button in the colour of its difficulty.
class LevelButton : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&LevelButton::levelValueLabel>(); }

    void SetLevelNumber(int level);
    // The same, for all to see.
    void MoveOnTo(int level);

private:
    Engine::Handle<Engine::Label> levelValueLabel;
};

}  // namespace Game
