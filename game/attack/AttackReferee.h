#pragma once

#include "engine/async/Task.h"
#include "game/attack/Rival.h"
#include "rules/Attack.h"

namespace protos {
class AttackResponse;
class Match3FinishResponse;
class StartupResponse;
}  // namespace protos

namespace Game {

// Decides on attacks, by the rules on this device or by asking the game server.
class AttackReferee {
public:
    static AttackReferee& Instance();
    // From now on it takes its part of what the server says.
    static void Listen();
    // What that is of a blow, also of one that an earlier run of the game has struck.
    static void Book(const protos::AttackResponse& answer);
    // What it says of the bin, and of whom to attack, once a level has ended. From the next start on,
    // somebody else is asked for.
    static void Take(const protos::Match3FinishResponse& answer);
    static void Take(const protos::StartupResponse& told);

    // Whether the attack bin is full, and nothing has come of it yet.
    virtual bool IsDue() const = 0;
    // Whom the player attacks, unless they choose somebody else.
    virtual Engine::Task<Engine::Result<Rival>> FindRival() = 0;
    virtual Engine::Task<Engine::Result<OtherRivals>> FindOtherRivals() = 0;
    // Strikes one of the rival's attractions and empties the bin. What that brings is the player's before
    // this ends, whoever is still there to see it, and waits to be collected.
    virtual Engine::Task<Engine::Result<Rules::AttackResult>> Strike(Rival rival, int item) = 0;

protected:
    ~AttackReferee() = default;
};

}  // namespace Game
