#pragma once

#include <set>
#include <string>
#include <vector>

#include "backend/Bounds.h"
#include "backend/Players.h"
#include "backend/Request.h"
#include "engine/core/DateTime.h"

namespace Backend {

// Who is whose friend, and who would like to be. The platform's service and the game share them.
class Friendships {
public:
    explicit Friendships(Database& database) : database(database) {}

    std::vector<std::string> Of(const Player& player) const;
    // How many of them have become so since then, whoever asked whom.
    int CountSince(const Player& player, Engine::DateTime time) const;
    // They wait for the player's answer,
    std::vector<std::string> Asking(const Player& player) const;
    // and the player for theirs.
    std::vector<std::string> Asked(const Player& player) const;

    // All of these.
    std::set<std::string> Known(const Player& player) const;
    // Whether they are friends.
    bool Are(const Player& player, const std::string& other) const;
    // Who of these users of a sign-in provider play here. Both sides must have signed in there: a game may
    // say anything.
    std::vector<std::string> Met(const Player& player, const std::string& provider,
                                 const std::vector<std::string>& users) const;

    // A refusal where it makes no sense.
    Answer Ask(const Player& player, const std::string& other) const;
    // Whether there was such an invitation.
    bool TakeInvitation(const std::string& tenant, const std::string& from, const std::string& to) const;
    // Each of them has the other from now on, so that both find them: {"firstTime": true}. A refusal where
    // one of them has as many already.
    Answer Begin(const Player& player, const std::string& other, int most = Bounds::mostRows) const;
    // The same for who comes by a link.
    Answer BeginByLink(const Player& player, const std::string& sender) const {
        return Begin(player, sender, Bounds::mostFriendsByLink);
    }

private:
    std::vector<std::string> Find(std::string_view sql, const Player& player) const;

    Database& database;
};

}  // namespace Backend
