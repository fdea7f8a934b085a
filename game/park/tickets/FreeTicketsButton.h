#pragma once

#include "game/ui/GenericTimer.h"

namespace Game {

// The button with the free tickets. Before their time it shows how long they take.
class FreeTicketsButton : public Engine::Component {
public:
    static auto Fields() {
        using Self = FreeTicketsButton;
        return Engine::Members<&Self::whenReady, &Self::timer, Engine::Optional(&Self::amount)>();
    }
    static auto Operations() { return Engine::Members<&FreeTicketsButton::Collect>(); }

    // Before their time it tells what makes them up.
    void Collect();

    void WhenCreated() override;
    void FirstFrame() override;

private:
    void UpdateState();
    Engine::Routine Fetch();

    Engine::Handle<Engine::SceneObject> whenReady;  // shown only then
    Engine::Handle<GenericTimer> timer;             // shown only before
    Engine::Handle<Engine::Label> amount;           // how many they are
};

}  // namespace Game
