#pragma once

#include "engine/async/Task.h"
#include "engine/core/Event.h"
#include "engine/core/Result.h"
#include "engine/core/Tokens.h"
#include "game/state/PlayerSingleton.h"
#include "protocol/friends.pb.h"

namespace Game {

// Whom the player knows on these servers, and who would like to know them.
class Friends : public PlayerSingleton<Friends> {
public:
    // As the server told last, if it has.
    const protos::FriendsList& All() const { return all; }
    bool IsTold() const { return isTold; }
    void Take(protos::FriendsList list);
    Engine::Event<> changed;

    // Asks it anew.
    Engine::Task<> Fetch();
    // An error when the server refuses: then nothing has changed.
    Engine::Task<Engine::Result<>> Invite(std::string playerId);
    Engine::Task<Engine::Result<>> Decide(std::string playerId, bool isAccepted);
    // Those whom the player knows in the social network.
    Engine::Task<> Meet(std::vector<std::string> accounts);
    void ForgetPlayer() {
        all.Clear();
        isTold = false;
    }

private:
    Engine::Task<Engine::Result<>> Await(Engine::Task<Engine::Result<protos::FriendsList>> asking,
                                         Engine::Token decision = {});

    Engine::Tokens decisions;  // of the player, until the server has answered
    protos::FriendsList all;
    bool isTold = false;
};

}  // namespace Game
