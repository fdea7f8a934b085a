#pragma once

#include "engine/ui/Label.h"
#include "game/ui/PlayerPicture.h"

namespace Game {

// Somebody's boat, with their face on its sail.
class TreasureBoat : public Engine::Component {
public:
    static auto Fields() {
        using Self = TreasureBoat;
        return Engine::Members<&Self::picture, &Self::name, &Self::treasure>();
    }

    void Setup(const std::string& avatar, const std::string& newName, bool hasTreasure) {
        picture->Show(avatar);
        name->SetText(newName);
        treasure->SetActive(hasTreasure);
    }

    // Over the other boats, from now on.
    void LiftName(Engine::SceneObject& sea) { name->Object().SetParent(&sea); }

private:
    Engine::Handle<PlayerPicture> picture;
    Engine::Handle<Engine::Label> name;
    Engine::Handle<Engine::SceneObject> treasure;  // on board
};

}  // namespace Game
