#pragma once

#include "game/park/HomeStep.h"
#include "game/park/building/ParkMapScreen.h"
#include "game/park/building/SectionCompleteChest.h"
#include "game/park/section/OwnSection.h"
#include "game/ui/HostBubble.h"

namespace Game {

// A section is finished: the park celebrates, its chest opens, and the map leads on to the next section. Who
// ends the game in the middle of it finds the chest when the game begins again.
class SectionCompleteScript : public HomeStep {
public:
    static auto Fields() {
        using Self = SectionCompleteScript;
        return Engine::Members<&Self::section, &Self::controls, &Self::host, &Self::map>();
    }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool ClosesDialogs() const override { return true; }

private:
    Engine::Routine ShowChest();
    Engine::Routine ShowWayOn(Rules::ParkPlace from);
    Engine::Routine Ask(std::string question);
    void CollectAwards(const SectionCompleteChest& chest);
    // The chest is the player's, and the next section begins. Only once.
    static void MoveOn();

    Engine::Handle<OwnSection> section;
    // They would lie over the celebration.
    Engine::Handle<Engine::SceneObject> controls;
    Engine::Handle<HostBubble> host;
    Engine::Handle<ParkMapScreen> map;
};

}  // namespace Game
