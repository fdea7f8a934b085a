#pragma once

#include "engine/core/Tokens.h"
#include "engine/scene/World.h"
#include "game/level/GameScene.h"

namespace Rivoze::Source::Match3 {

// Beside a dialog that keeps the player from the board: a level's time stands still as long as it is there.
class StopsClock : public Engine::Component {
public:
    void WhenEnabled() override {
        if (const auto* level = Engine::World::Current().FindOfType<GameScene>())
            pause = level->pauses.Take();
    }
    void WhenDisabled() override { pause = nullptr; }

private:
    Engine::Token pause;
};

}  // namespace Rivoze::Source::Match3
