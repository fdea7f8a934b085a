#pragma once

#include "engine/scene/SceneObject.h"
#include "game/events/season/SeasonPass.h"

namespace Game {

// The gift of a milestone on one of the season's lanes.
class SeasonGift : public Engine::Component {
public:
    static auto Fields() {
        using Self = SeasonGift;
        return Engine::Members<&Self::lock, &Self::tick, &Self::light, &Self::collectButton>();
    }
    static auto Operations() { return Engine::Members<&SeasonGift::Collect, &SeasonGift::Explain>(); }

    void Setup(int newMilestone, SeasonPass::Lane newLane);
    // One that the player hasn't seen themselves reach yet looks locked.
    void Show(bool isReached);

    void Collect();
    // What a chest holds, and what opens the lock.
    void Explain();

private:
    Engine::Routine Fetch();

    Engine::Handle<Engine::SceneObject> lock, tick, light, collectButton;
    int milestone = 0;
    SeasonPass::Lane lane = SeasonPass::Lane::Free;
};

}  // namespace Game
