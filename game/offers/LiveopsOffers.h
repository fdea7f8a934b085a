#pragma once

#include "game/state/PlayerSingleton.h"
#include "liveops/sdk/core/LiveOpsSDK.h"

namespace Vuderaz::Platform {
class VuderazPlatform;
}

namespace Game {

// The SDK as this game wants it, before its modules are chosen.
VUV::Liveops::LiveopsSDKBuilder BuildLiveops(Vuderaz::Platform::VuderazPlatform& platform);
VUV::Liveops::Offers::OffersOptions OffersOfGame();
inline constexpr const char* liveAddress = "https://live.loopride.example";
// What the service calls this game.
inline constexpr const char* liveGameId = "165";

// The offers that are on for the player, as the last visit to the park has found them.
class LiveopsOffers : public PlayerSingleton<LiveopsOffers> {
public:
    using List = VUV::Liveops::Offers::OffersEvents::List;

    // Those that are enabled and still on: one may end while the player is at home.
    List Current() const;
    // By the device's clock.
    static Engine::DateTime EndOf(const VUV::Liveops::Offers::Offer& offer);
    void Take(List newOffers);
    Engine::Event<> changed;

    void ForgetPlayer() { Take({}); }

private:
    List offers;
};

// Home asks for offers each time somebody comes in, where there are servers. What an earlier visit has left
// on the screen goes.
class OffersAtHome : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<>(); }
    void FirstFrame() override;

    // Of the game that is played.
    static inline Engine::Handle<Vuderaz::Platform::VuderazPlatform> platform;
};

}  // namespace Game
