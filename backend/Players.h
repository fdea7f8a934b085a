#pragma once

#include <string>
#include <string_view>

#include "backend/Database.h"

namespace Backend {

// A player's account, by the game that it is for and its name there.
struct Player {
    std::string tenant, id;
    // Bots have no accounts: "bot-0", "bot-1"...
    static constexpr std::string_view botPrefix = "bot-";
    friend bool operator==(const Player&, const Player&) = default;
};

// Whether somebody is who they say, as only the player knows the token of their account.
bool IsTokenOf(const Player& player, const std::string& token, Database& database);

// All that is remembered of a token: whoever reads the database can't play as somebody else.
std::string DigestOf(const std::string& token);

}  // namespace Backend
