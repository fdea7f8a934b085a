#pragma once

#include <functional>

namespace protos {
class Match3FinishResponse;
}

namespace Game {

// What the server has paid for finished levels, as far as home hasn't shown it yet. It outlives the game, as
// the player's `serverMatch3Finish`. Each feature puts its own part there when it hears
// `GameInitializer::levelAnswered`, and takes it out when it books it, so that it can't be paid again.
struct KeptFinish {
    // Empty if there is nothing.
    static const protos::Match3FinishResponse& Get();
    static void Change(const std::function<void(protos::Match3FinishResponse&)>& edit);
};

}  // namespace Game
