#pragma once

#include "engine/ui/Label.h"

namespace Game {

// How many shields the player has; hidden while there are none. New ones are to be seen coming first.
class ShieldCount : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&ShieldCount::badge, &ShieldCount::label>(); }

    // Takes in all that there are by now.
    void Refresh();

    void WhenCreated() override;

private:
    Engine::Handle<Engine::SceneObject> badge;
    Engine::Handle<Engine::Label> label;
    int shown = 0;
};

}  // namespace Game
