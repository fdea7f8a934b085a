#pragma once

#include "engine/scene/Component.h"

namespace Game {

// Lets the player's settings for music and sounds be heard at once.
class SoundSettings : public Engine::Component {
public:
    void WhenCreated() override;
};

}  // namespace Game
