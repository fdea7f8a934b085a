#pragma once

#include "engine/core/Tokens.h"
#include "engine/scene/World.h"
#include "game/level/GameUi.h"

namespace Rivoze::Source::Match3 {

// Beside what a dialog shows in the place of a level's plate: the plate is gone as long as it is there.
class PlateGuest : public Engine::Component {
public:
    void WhenEnabled() override {
        if (auto* plate = Engine::World::Current().FindOfType<GameUi>()) room = plate->MakeRoom();
    }
    void WhenDisabled() override { room = nullptr; }

private:
    Engine::Token room;
};

}  // namespace Rivoze::Source::Match3
