#pragma once

#include "game/events/gifts/GiftPopup.h"
#include "game/park/HomeStep.h"
#include "game/state/PlayerSingleton.h"
#include "game/state/Stored.h"
#include "protocol/reward.pb.h"

namespace protos {
class FacebookLinkIncentive;
}

namespace Game {

// Players who sign in with the social network are rewarded, so that their park isn't lost with this device.
// They are asked at a few levels, and the server counts how often they have accepted.
class SocialLogin : public PlayerSingleton<SocialLogin> {
public:
    // From now on it takes its part of what the server says.
    static void Listen();

    bool IsOffered() const;
    void NoteOffer();
    // Ends when it is known what came of it.
    Engine::Task<> Connect();

    // The player has connected, and isn't paid yet.
    bool IsRewardWaiting() const;
    // It turns into gains, to be shown now.
    std::vector<Gain> Collect();

    std::vector<Gain> Rewards() const;
    void Report(bool isConnecting) const;

    void ForgetPlayer() { rewards.Clear(); }

private:
    void Take(const protos::FacebookLinkIncentive& told);

    protos::PlayerAwards rewards;
    Stored<int> timesRewarded{"facebookIncentiveRewardClaimed"};
    Stored<Engine::DateTime> lastRewardedAt{"facebookIncentiveRewardLastClaimedTime"};
    Stored<int> lastLevelShown{"facebookIncentiveLastLevelShown"};
    Stored<int> hasPendingReward{"facebookIncentiveHasPendingReward"};
};

// Shows what there is to get, and leads to the network's own sign-in.
class SocialLoginPopup : public GiftPopup {
public:
    static auto Operations() { return Popup::Operations() + Engine::Members<&SocialLoginPopup::Connect>(); }

    void Connect() { Start(AwaitConnection()); }

    void WhenCreated() override;

private:
    Engine::Routine AwaitConnection();
};

class SocialLoginStep : public HomeStep {
public:
    static auto Fields() { return Engine::Members<>(); }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool IsInvitation() const override { return !SocialLogin::Instance().IsRewardWaiting(); }
    bool GoesByLevel() const override { return true; }
};

}  // namespace Game
