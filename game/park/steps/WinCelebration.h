#pragma once

#include <vector>

#include "game/park/HomeStep.h"
#include "game/park/LevelButton.h"

namespace Game {

// Whoever comes home from a won level first sees what it brought. Then the level's number moves on.
class WinCelebration : public HomeStep {
public:
    static auto Fields() {
        using Self = WinCelebration;
        return Engine::Members<&Self::levelButton, &Self::hidden>();
    }

    bool IsDue() const override;
    Engine::Routine Show() override;
    // Since the player came home.
    bool HasCelebrated() const { return hasCelebrated; }

private:
    Engine::Handle<LevelButton> levelButton;
    // What would lie beside the dialog, or peep out from behind it.
    std::vector<Engine::Handle<Engine::SceneObject>> hidden;
    bool hasCelebrated = false;
};

}  // namespace Game
