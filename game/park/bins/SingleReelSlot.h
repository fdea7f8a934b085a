#pragma once

#include <vector>

#include "engine/animation/Tweens.h"
#include "engine/async/Routine.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

namespace Game {

// A wheel with prizes on its rim, seen through a window: it turns and stops at one of them.
class SingleReelSlot : public Engine::Component {
public:
    static auto Fields() {
        using Self = SingleReelSlot;
        return Engine::Members<&Self::symbols, &Self::radius, &Self::degreesBetween, &Self::spinTime,
                               &Self::reelSpeed>();
    }

    void SetPrizes(std::vector<int> amounts);
    // Ends when it stands. Stops count from 0; one that doesn't exist is the first.
    Engine::Routine SpinReel(int stop);
    Engine::Routine SpinToPrize(int prize);
    // Back to the first stop, at once.
    void Reset();
    // The one in the middle.
    int Prize() const;

private:
    // Where the wheel stands, in prizes from the first. It counts on, turn after turn.
    void TurnTo(float newPosition);
    int PrizeAt(int place) const;

    std::vector<Engine::Handle<Engine::Label>> symbols;  // from the lowest one up, one in each object below
    float radius = 330, degreesBetween = 33;
    float spinTime = 2.2f;  // seconds
    float reelSpeed = 9;    // prizes a second, on the average
    // Until it gets some, it shows the numbers of its twelve stops.
    std::vector<int> prizes{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11};
    float position = 0;
    Engine::TweenId turning;
};

}  // namespace Game
