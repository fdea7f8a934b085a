#include "backend/Friendships.h"

#include "backend/Service.h"
#include "engine/core/Clock.h"
#include "engine/core/DateText.h"

namespace Backend {

std::vector<std::string> Friendships::Find(std::string_view sql, const Player& player) const {
    std::vector<std::string> found;
    for (const Row& row : database.Run(sql, {player.tenant, player.id})) found.push_back(row[0]);
    return found;
}

std::vector<std::string> Friendships::Of(const Player& player) const {
    return Find("SELECT friend FROM friends WHERE tenant = ? AND account = ?", player);
}

std::vector<std::string> Friendships::Asking(const Player& player) const {
    return Find("SELECT sender FROM friend_invites WHERE tenant = ? AND receiver = ?", player);
}

std::vector<std::string> Friendships::Asked(const Player& player) const {
    return Find("SELECT receiver FROM friend_invites WHERE tenant = ? AND sender = ?", player);
}

std::vector<std::string> Friendships::Known(const Player& player) const {
    std::vector<std::string> known = Of(player);
    for (const std::vector<std::string>& others : {Asking(player), Asked(player)})
        known.insert(known.end(), others.begin(), others.end());
    return known;
}

Answer Friendships::Ask(const Player& player, const std::string& other) const {
    const auto& [tenant, own] = player;
    if (other == own) return Answer::Error(400, "Nobody is their own friend");
    if (database.Run("SELECT 1 FROM accounts WHERE tenant = ? AND id = ?", {tenant, other}).empty())
        return Answer::Error(404, "There is no such player");
    const bool areFriends = !database
                                 .Run("SELECT 1 FROM friends WHERE tenant = ? AND account = ? AND friend = ?",
                                      {tenant, own, other})
                                 .empty();
    if (areFriends) return Answer::Error(400, "They are friends already");
    database.Run("INSERT OR IGNORE INTO friend_invites VALUES (?, ?, ?)", {tenant, own, other});
    return IsTooMuch(player, database, "friend_invites", "sender")
               ? Answer::Error(409, "Others should answer first: these are too many invitations")
               : Answer();
}

bool Friendships::TakeInvitation(const std::string& tenant, const std::string& from,
                                 const std::string& to) const {
    return !database
                .Run(
                    "DELETE FROM friend_invites WHERE tenant = ? AND sender = ? AND receiver = ? RETURNING 1",
                    {tenant, from, to})
                .empty();
}

bool Friendships::Begin(const Player& player, const std::string& other) const {
    const auto& [tenant, own] = player;
    TakeInvitation(tenant, own, other);
    TakeInvitation(tenant, other, own);
    const std::string now = Engine::ToIsoText(Engine::Clock::Current().UtcNow());
    return !database
                .Run("INSERT OR IGNORE INTO friends VALUES (?, ?, ?, ?), (?, ?, ?, ?) RETURNING 1",
                     {tenant, own, other, now, tenant, other, own, now})
                .empty();
}

}  // namespace Backend
