#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace Vuderaz::Platform {

// Tells the platform's services when the player puts the game away and comes back to it, and of each frame.
class PlatformApplicationEvents {
public:
    PlatformApplicationEvents();
    void Dispose();

    Engine::Event<> ApplicationEnteredForeground, ApplicationEnteredBackground;
    Engine::Event<> OnApplicationUpdate;

private:
    Engine::Handle<Engine::SceneObject> observer;
    Engine::Subscription pauses;
};

}  // namespace Vuderaz::Platform
