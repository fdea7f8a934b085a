#pragma once

#include "engine/core/Result.h"

namespace protos {
class Match3FinishResponse;
class RaidResponse;
class StartupResponse;
}  // namespace protos

namespace Game {

// Decides on raids, by the rules on this device or as the game server has said.
class RaidReferee {
public:
    static RaidReferee& Instance();
    // From now on it takes its part of what the server says.
    static void Listen();
    // What that is of raids: once a level has ended, and at the start, which is newer than all that
    // is kept.
    static void Take(const protos::Match3FinishResponse& answer);
    static void Take(const protos::StartupResponse& told);
    // Its coins are the player's all the same, though it is never shown.
    static void PayUnplayed(const protos::RaidResponse& raid);

    // Whether the raid bin is full and its raid waits to be played.
    virtual bool IsWon() const = 0;
    // It can begin now: the server may have to hear something first.
    virtual bool IsDue() const { return IsWon(); }
    // Empties it and decides the raid, which is the player's at once: see RaidState. An error when what was
    // decided can't be played; then it isn't due any more.
    virtual Engine::Result<> Begin() = 0;

protected:
    ~RaidReferee() = default;
};

}  // namespace Game
