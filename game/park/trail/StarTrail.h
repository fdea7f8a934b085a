#pragma once

#include "game/state/GlobalManager.h"
#include "game/state/PlayerSingleton.h"

namespace Game {

// The player's way along the star trail. A milestone that was reached waits until home has presented it, and
// gives its gift then: once, however often stars are lost and won back.
class StarTrail : public PlayerSingleton<StarTrail> {
public:
    bool IsMilestoneWaiting() const { return WaitingMilestone() != nullptr; }
    // The first that waits; none when all have been presented.
    const Rules::Progression* WaitingMilestone() const;
    // It has been presented.
    void TakeMilestone();
    // The player comes with so many stars from elsewhere, and has had their gifts there. What still waits
    // here was given nowhere else, and comes without being presented.
    void ComeWith(int stars);

    // Whether the player gets anything by it. Of other things nobody speaks.
    static bool IsShown(Rules::StarProgressionTrailRewardType reward);
    // The first of those beyond so many stars; none at the end of the trail.
    static const Rules::Progression* NextMilestone(int stars);
    // The way there from the one before, in stars. Ones that were lost are to be won again. At the end of the
    // trail it lies behind the player.
    struct Way {
        int done = 0, length = 1;
        float Share() const { return static_cast<float>(done) / static_cast<float>(length); }
    };
    static Way WayToNext();
    static Engine::Name PictureOf(Rules::StarProgressionTrailRewardType reward);

    void ForgetPlayer() { lastTaken.Set(0); }

private:
    // So many stars.
    Stored<int> lastTaken{"starTrailTaken", GlobalManager::Instance().playerData.maxStars.Get()};
};

}  // namespace Game
