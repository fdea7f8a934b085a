#pragma once

#include <functional>

#include "engine/core/Math.h"

namespace protos {
enum AwardType : int;
}

namespace Game {

// What the player gains is seen to fly to where it is kept. Include "protocol/reward.pb.h" to name a kind.
//
// Whoever gives something books it first, and then shows it:
//
//     PrizeDesk::HandOut(protos::AWARD_COINS, 1800, GainName::New(), Counts::OnceShown);
//     Gains::Collect(host.Position());
//
// It counts when it lands, and exactly once: what hasn't landed when the game ends or a level begins waits
// for the next time. Home collects whatever waits, so the second line is only for those who know where it
// lies.
struct Gains {
    // All that waits and isn't on its way yet flies from a place in the world, or one kind of it does.
    static void Collect(Engine::Vec3 from);
    // False if there is nothing of it.
    static bool Collect(protos::AwardType kind, Engine::Vec3 from);
    // Whether anything would fly.
    static bool AreWaiting();
    static bool AreOnTheirWay();

    // Lets something fly that counts elsewhere. `whenThere` comes with the first that lands, or at once where
    // home has no place for it, but not after a change of scenes.
    static void Show(protos::AwardType kind, int amount, Engine::Vec3 from,
                     std::function<void()> whenThere = {});
    // The same for a star that was built.
    static void ShowStar(Engine::Vec3 from, std::function<void()> whenThere = {});
};

}  // namespace Game
