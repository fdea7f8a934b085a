#pragma once

#include "engine/ui/Label.h"
#include "game/ui/PlayerPicture.h"

namespace Game {

// Shows whose park the next raid goes to, and the most coins that it can bring.
class RaidInventoryTargetController : public Engine::Component {
public:
    static auto Fields() {
        using Self = RaidInventoryTargetController;
        return Engine::Members<&Self::currencyLabel, &Self::targetUserImage, Engine::Optional(&Self::room)>();
    }

    void WhenCreated() override;
    void WhenEnabled() override;

private:
    Engine::Handle<Engine::Label> currencyLabel;
    Engine::Handle<PlayerPicture> targetUserImage;
    // Keeps the next bin away, as soon as there is somebody.
    Engine::Handle<Engine::SceneObject> room;
};

}  // namespace Game
