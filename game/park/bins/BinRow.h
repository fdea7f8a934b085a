#pragma once

#include "engine/scene/Component.h"
#include "game/state/GlobalManager.h"

namespace Game {

// Home's bins. They stay away until a new player's first steps are done.
class BinRow : public Engine::Component {
public:
    void WhenCreated() override {
        Object().SetActive(GlobalManager::Instance().playerData.newUserFtueComplete.Get() != 0);
    }
};

}  // namespace Game
