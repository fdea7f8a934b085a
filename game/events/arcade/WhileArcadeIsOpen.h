#pragma once

#include "engine/scene/SceneObject.h"
#include "game/events/arcade/ArcadeManager.h"

namespace Game {

// Its object is there as long as there is an arcade at all, be it that the player hasn't come so far yet.
class WhileArcadeIsOpen : public Engine::Component {
public:
    void WhenCreated() override { Object().SetActive(ArcadeManager::Instance().IsArcadeAvailable()); }
};

}  // namespace Game
