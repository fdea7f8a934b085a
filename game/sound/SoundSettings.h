#pragma once

#include "engine/scene/Singleton.h"
#include "game/state/Trackable.h"

namespace Game {

// Whether the player wants to hear music and sounds: 1 or 0. It is heard at once, and remembered from run to
// run.
class SoundSettings : public Engine::Singleton<SoundSettings> {
public:
    TrackableInt music{"musicSetting", 1}, sound{"soundSetting", 1};

    void WhenCreated() override;
};

}  // namespace Game
