#pragma once

#include "engine/data/Members.h"
#include "engine/scene/SceneObject.h"
#include "game/state/Stored.h"

namespace Game {

// Before somebody enters a park that would be lost with this device, they are asked to sign in, once a day.
class SignInOffer : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&SignInOffer::buttons, &SignInOffer::replaced>(); }
    static auto Operations() { return Engine::Members<&SignInOffer::SignIn, &SignInOffer::PlayAsGuest>(); }

    void SignIn();
    void PlayAsGuest() { hasChosen = true; }

    bool IsDue() const;
    // Ends with the player's choice, once all that came of it has been told.
    Engine::Routine Show();

private:
    Engine::Routine AwaitSignIn();

    Engine::Handle<Engine::SceneObject> buttons, replaced;  // one of them is there
    Stored<Engine::DateTime> shownAt{"lastTimeShownLoginButtons"};
    bool hasChosen = false;
};

}  // namespace Game
