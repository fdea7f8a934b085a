#pragma once

namespace protos {
class Match3FinishResponse;
class StartupResponse;
}  // namespace protos

namespace Game {

// What the server has paid for finished levels, as far as home hasn't shown it yet. It outlives the game, as
// the player's `serverMatch3Finish`. Whoever books a part of it takes that part out.
struct KeptFinish {
    // Empty if there is nothing.
    static const protos::Match3FinishResponse& Get();
    // Takes a part out, so that it can't be paid again.
    static void Forget(void (protos::Match3FinishResponse::*clear)());

    // The answer to one more level. The bins fill up to what it says, and awards that home still owes come
    // with those of this level.
    static void Add(protos::Match3FinishResponse answer);
    // What the server says at the start is newer than all that is kept: awards are paid from there.
    static void Follow(const protos::StartupResponse& told);
};

}  // namespace Game
