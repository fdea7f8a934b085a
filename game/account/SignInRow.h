#pragma once

#include "engine/scene/SceneObject.h"

namespace Game {

// A way to sign in, there as long as the player's account isn't linked with another one.
class SignInRow : public Engine::Component {
public:
    static auto Operations() { return Engine::Members<&SignInRow::SignIn>(); }

    void SignIn();

    void WhenEnabled() override;
};

}  // namespace Game
