#pragma once

#include "engine/ui/Label.h"
#include "game/ui/GenericTimer.h"

namespace Game {

// Home's way to the arcade's machine: how many tokens there are, and how long it stays open.
class ArcadeButtonController : public Engine::Component {
public:
    static auto Fields() {
        using Self = ArcadeButtonController;
        return Engine::Members<&Self::activeDateText, &Self::tokens, &Self::outOfTokens>();
    }
    static auto Operations() { return Engine::Members<&ArcadeButtonController::Press>(); }

    void WhenCreated() override;

private:
    void Press();
    void RefreshArcadeBin();

    Engine::Handle<GenericTimer> activeDateText;
    Engine::Handle<Engine::Label> tokens;
    Engine::Handle<Engine::SceneObject> outOfTokens;  // shown while there are none
};

}  // namespace Game
