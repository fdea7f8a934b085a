#pragma once

#include <string>
#include <vector>

#include "game/park/HomeStep.h"
#include "game/park/LevelButton.h"
#include "game/ui/HostBubble.h"

namespace Game {

// Whoever comes home from a won level first sees what it brought. Then the level's number moves on.
class WinCelebration : public HomeStep {
public:
    static auto Fields() {
        using Self = WinCelebration;
        return Engine::Members<&Self::levelButton, &Self::host, &Self::hidden, &Self::praises>();
    }

    bool IsDue() const override;
    Engine::Routine Show() override;

private:
    Engine::Handle<LevelButton> levelButton;
    Engine::Handle<HostBubble> host;
    // What would lie beside the dialog, or peep out from behind it.
    std::vector<Engine::Handle<Engine::SceneObject>> hidden;
    std::vector<std::string> praises;  // each names the next level
};

}  // namespace Game
