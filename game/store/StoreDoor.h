#pragma once

#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Game {

// What a button into the shop does. Who is new has other things to learn first, and doesn't see it.
class StoreDoor : public Engine::Component {
public:
    static auto Operations() { return Engine::Members<&StoreDoor::Open>(); }

    // Says so when the shop is closed.
    void Open();

    void WhenEnabled() override;
};

}  // namespace Game
