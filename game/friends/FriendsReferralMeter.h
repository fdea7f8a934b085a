#pragma once

#include <vector>

#include "engine/scene/Templates.h"
#include "engine/ui/motion/FillingBar.h"
#include "game/friends/FriendsReferralMeterMilestone.h"

namespace Game {

// How many friends have come in this round, and what they bring.
class FriendsReferralMeter : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&FriendsReferralMeter::bar, &FriendsReferralMeter::milestone>();
    }

    // As it was before the last so many came.
    void ShowBefore(int newcomers);
    // From there to now.
    void Rise();

    void WhenCreated() override;
    // The last stage changes the gifts.
    void WhenEnabled() override { Refresh(); }

private:
    void Refresh();
    // On the bar, which goes on a little behind the last gift.
    static float PlaceOf(int friends);

    Engine::Handle<Engine::FillingBar> bar;
    Engine::Template<FriendsReferralMeterMilestone> milestone;
    std::vector<FriendsReferralMeterMilestone*> made;
};

}  // namespace Game
