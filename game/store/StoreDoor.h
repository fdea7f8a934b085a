#pragma once

#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Game {

// What a button into the shop does. Who is new has other things to learn first, and doesn't see it; nor does
// who has no use for coins any more see the one beside these.
class StoreDoor : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&StoreDoor::isForCoins>(); }
    static auto Operations() { return Engine::Members<&StoreDoor::Open>(); }

    // Says so when the shop is closed.
    void Open();

    void WhenEnabled() override;

private:
    bool isForCoins = false;
};

}  // namespace Game
