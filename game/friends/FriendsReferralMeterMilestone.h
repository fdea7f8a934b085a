#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "protocol/reward.pb.h"

namespace Game {

// A gift for so many friends. It glows while it can be claimed.
class FriendsReferralMeterMilestone : public Engine::Component {
public:
    static auto Fields() {
        using Self = FriendsReferralMeterMilestone;
        return Engine::Members<&Self::prizeImage, &Self::number, &Self::ground, &Self::tick, &Self::glow,
                               &Self::times>();
    }
    static auto Operations() { return Engine::Members<&FriendsReferralMeterMilestone::TapPrize>(); }

    void SetupPrize(int milestone);
    // Tells how much there is of what.
    void TapPrize();

private:
    Engine::Handle<Engine::Image> prizeImage, ground;
    Engine::Handle<Engine::Label> number, times;  // of friends, and how often it waits if more than once
    Engine::Handle<Engine::SceneObject> tick, glow;
    protos::PlayerAwards prize;
};

}  // namespace Game
