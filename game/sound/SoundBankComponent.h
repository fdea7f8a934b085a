#pragma once

#include <string>

#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Game {

// Keeps a sound bank loaded while its object exists.
class SoundBankComponent : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&SoundBankComponent::bankID>(); }

    std::string bankID;

    void WhenCreated() override;
    void WhenDestroyed() override;
};

}  // namespace Game
