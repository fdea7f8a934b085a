#pragma once

#include "engine/scene/SceneObject.h"
#include "game/ui/PlayerPicture.h"

namespace Game {

// Somebody's boat, with their face on its sail.
class TreasureBoat : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&TreasureBoat::picture, &TreasureBoat::treasure>(); }

    void Setup(const std::string& avatar, bool hasTreasure) {
        picture->Show(avatar);
        treasure->SetActive(hasTreasure);
    }

private:
    Engine::Handle<PlayerPicture> picture;
    Engine::Handle<Engine::SceneObject> treasure;  // on board
};

}  // namespace Game
