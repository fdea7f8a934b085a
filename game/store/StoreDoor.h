#pragma once

#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Game {

// What a button into the shop does. It isn't there without servers, nor for who is new and has other things
// to learn first. The one beside the coins goes once there is no use for them any more.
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
