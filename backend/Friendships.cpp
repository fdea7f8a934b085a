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

int Friendships::CountSince(const Player& player, Engine::DateTime time) const {
    return static_cast<int>(
        database
            .Run("SELECT count(*) FROM friends WHERE tenant = ? AND account = ? AND since >= ?",
                 {player.tenant, player.id, Engine::ToIsoText(time)})[0]
            .Number(0));
}

std::vector<std::string> Friendships::Asking(const Player& player) const {
    return Find("SELECT sender FROM friend_invites WHERE tenant = ? AND receiver = ?", player);
}

std::vector<std::string> Friendships::Asked(const Player& player) const {
    return Find("SELECT receiver FROM friend_invites WHERE tenant = ? AND sender = ?", player);
}

std::set<std::string> Friendships::Known(const Player& player) const {
    std::set<std::string> known;
    for (const std::vector<std::string>& some : {Of(player), Asking(player), Asked(player)})
        known.insert(some.begin(), some.end());
    return known;
}

std::vector<std::string> Friendships::Met(const Player& player, const std::string& provider,
                                          const std::vector<std::string>& users) const {
    std::vector<std::string> met;
    if (database
            .Run("SELECT 1 FROM identities WHERE tenant = ? AND account = ? AND provider = ?",
                 {player.tenant, player.id, provider})
            .empty())
        return met;
    for (const std::string& user : users) {
        for (const Row& row : database.Run("SELECT account FROM identities WHERE tenant = ? AND provider = ? "
                                           "AND user = ? AND account <> ?",
                                           {player.tenant, provider, user, player.id}))
            met.push_back(row[0]);
    }
    return met;
}

bool Friendships::Are(const Player& player, const std::string& other) const {
    return !database
                .Run("SELECT 1 FROM friends WHERE tenant = ? AND account = ? AND friend = ?",
                     {player.tenant, player.id, other})
                .empty();
}

Answer Friendships::Ask(const Player& player, const std::string& other) const {
    const auto& [tenant, own] = player;
    if (other == own) return Answer::Error(400, "Nobody is their own friend");
    if (database.Run("SELECT 1 FROM accounts WHERE tenant = ? AND id = ?", {tenant, other}).empty())
        return Answer::Error(404, "There is no such player");
    if (Are(player, other)) return Answer::Error(400, "They are friends already");
    database.Run("INSERT OR IGNORE INTO friend_invites VALUES (?, ?, ?, ?)",
                 {tenant, own, other, Engine::Clock::Current().UtcNow().UnixMilliseconds()});
    // However many strangers ask or never answer, there is room for a friend: the oldest go.
    for (const auto& [side, id] : {std::pair("sender", own), std::pair("receiver", other)}) {
        const std::string all = std::string("FROM friend_invites WHERE tenant = ? AND ") + side + " = ?";
        database.Run("DELETE " + all + " AND (sender, receiver) IN (SELECT sender, receiver " + all +
                         " ORDER BY time DESC LIMIT -1 OFFSET ?)",
                     {tenant, id, tenant, id, Bounds::mostRows});
    }
    return {};
}

bool Friendships::TakeInvitation(const std::string& tenant, const std::string& from,
                                 const std::string& to) const {
    return !database
                .Run(
                    "DELETE FROM friend_invites WHERE tenant = ? AND sender = ? AND receiver = ? RETURNING 1",
                    {tenant, from, to})
                .empty();
}

Answer Friendships::Begin(const Player& player, const std::string& other, int most) const {
    const auto& [tenant, own] = player;
    if (Are(player, other)) return Engine::Json{{"firstTime", false}};
    for (const std::string& one : {own, other}) {
        const Row count =
            database.Run("SELECT count(*) FROM friends WHERE tenant = ? AND account = ?", {tenant, one})[0];
        if (count.Number(0) >= most) return Answer::Error(409, "These are too many friends");
    }
    TakeInvitation(tenant, own, other);
    TakeInvitation(tenant, other, own);
    const std::string now = Engine::ToIsoText(Engine::Clock::Current().UtcNow());
    database.Run("INSERT OR IGNORE INTO friends VALUES (?, ?, ?, ?), (?, ?, ?, ?)",
                 {tenant, own, other, now, tenant, other, own, now});
    return Engine::Json{{"firstTime", true}};
}

}  // namespace Backend
