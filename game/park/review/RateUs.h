#pragma once

#include "game/state/GlobalManager.h"
#include "game/state/PlayerSingleton.h"

namespace Game {

// When players are asked for a review: once they have come so far, and again after so many levels more.
class RateUs : public PlayerSingleton<RateUs> {
public:
    // From now on the servers say when. Until they have said it once, nobody is asked.
    static void Listen();

    bool ShouldShow() const {
        const int after = showAfterLevel.Get();
        return after != never && after < MatchLevel() &&
               GlobalManager::Instance().featureUnlockData.IsFeatureFlagEnabled(FeatureNames::RateUs);
    }
    // The player is being asked, whatever comes of it.
    void WaitForNext() { showAfterLevel.Set(MatchLevel() + coolOffLevels); }
    // For developers: the level after the player's next one leads to it.
    void ForceRateUsAfterNextLevel() { showAfterLevel.Set(MatchLevel() + 1); }

    void ForgetPlayer() {}

private:
    static int MatchLevel() { return GlobalManager::Instance().playerData.matchLevel.Get(); }

    static constexpr int never = -1;
    Stored<int> showAfterLevel{"rateUsShowAfterLevel", never};
    int coolOffLevels = 60;
};

}  // namespace Game
