#include "backend/Friendships.h"
#include "backend/Service.h"
#include "engine/core/Crypto.h"

namespace Backend {
namespace {

using Engine::Json;

constexpr std::size_t friendsOnPage = 100;

struct InviteRequest {
    std::string destinationAccountId;
    static auto Fields() { return Engine::Members<&InviteRequest::destinationAccountId>(); }
};

struct TokenRequest {
    std::string token;
    static auto Fields() { return Engine::Members<&TokenRequest::token>(); }
};

Answer Create(const Call& call, const InviteRequest& wanted) {
    return Friendships(call.database).Ask(call.player, wanted.destinationAccountId);
}

const char* const noInvite = "There is no such invitation";

bool TakeInvitation(const Call& call, const std::string& from, const std::string& to) {
    return Friendships(call.database).TakeInvitation(call.player.tenant, from, to);
}

Answer Accept(const Call& call, const InviteRequest& wanted) {
    return TakeInvitation(call, wanted.destinationAccountId, call.player.id)
               ? Friendships(call.database).Begin(call.player, wanted.destinationAccountId)
               : Answer::Error(404, noInvite);
}

Answer Cancel(const Call& call, const InviteRequest& wanted) {
    return TakeInvitation(call, call.player.id, wanted.destinationAccountId) ? Answer()
                                                                             : Answer::Error(404, noInvite);
}

Answer Reject(const Call& call, const InviteRequest& wanted) {
    return TakeInvitation(call, wanted.destinationAccountId, call.player.id) ? Answer()
                                                                             : Answer::Error(404, noInvite);
}

// As many as like may come by one token, so that nobody needs a second.
Answer CreateToken(const Call& call) {
    const std::vector<Row> known =
        call.database.Run("SELECT token FROM friend_tokens WHERE tenant = ? AND account = ?",
                          {call.player.tenant, call.player.id});
    if (!known.empty()) return Json{{"token", known[0][0]}};
    const std::string token = Engine::ToHex(Engine::SecretBytes(16));
    call.database.Run("INSERT INTO friend_tokens VALUES (?, ?, ?)",
                      {call.player.tenant, token, call.player.id});
    return Json{{"token", token}};
}

Answer ClaimToken(const Call& call, const TokenRequest& wanted) {
    const std::vector<Row> found =
        call.database.Run("SELECT account FROM friend_tokens WHERE tenant = ? AND token = ?",
                          {call.player.tenant, wanted.token});
    if (found.empty()) return Answer::Error(404, noInvite);
    if (found[0][0] == call.player.id) return Answer::Error(400, "Nobody is their own friend");
    return Friendships(call.database).BeginByLink(call.player, found[0][0]);
}

Json Accounts(const std::vector<std::string>& ids) {
    Json accounts = Json::array();
    for (const std::string& id : ids) accounts.push_back({{"accountId", id}});
    return accounts;
}

// Friends come page by page, each of which begins behind its cursor. All invitations are on the first.
Answer List(const Call& call) {
    const std::string &tenant = call.player.tenant, &own = call.player.id, cursor = call.Query("cursor");
    const std::vector<Row> found = call.database.Run(
        "SELECT friend, since FROM friends WHERE tenant = ? AND account = ? AND friend > ? "
        "ORDER BY friend LIMIT ?",
        {tenant, own, cursor, friendsOnPage});
    Json friends = Json::array();
    for (const Row& row : found) friends.push_back({{"accountId", row[0]}, {"since", row[1]}});
    Json answer{{"friends", friends}};
    if (found.size() == friendsOnPage) answer["nextCursor"] = found.back()[0];
    if (cursor.empty()) {
        answer["incomingInvites"] = Accounts(Friendships(call.database).Asking(call.player));
        answer["outgoingInvites"] = Accounts(Friendships(call.database).Asked(call.player));
    }
    return answer;
}

}  // namespace

// Knows who is whose friend, and who would like to be.
Service Friends() {
    return {.names = {"friends"},
            .tables = {"friends (tenant TEXT, account TEXT, friend TEXT, since TEXT, "
                       "PRIMARY KEY (tenant, account, friend)) WITHOUT ROWID",
                       "friend_invites (tenant TEXT, sender TEXT, receiver TEXT, time INTEGER, "
                       "PRIMARY KEY (tenant, sender, receiver)) WITHOUT ROWID",
                       "friend_tokens (tenant TEXT, token TEXT, account TEXT, PRIMARY KEY (tenant, token)) "
                       "WITHOUT ROWID"},
            .indexes = {"friends_back ON friends (tenant, friend)",
                        "friend_tokens_of_player ON friend_tokens (tenant, account)",
                        "friend_invites_latest ON friend_invites (tenant, receiver, time)"},
            .operations = {{"GET /api/v1/relationships", List},
                           {"POST /api/v1/invites/create", Create},
                           {"POST /api/v1/invites/accept", Accept},
                           {"POST /api/v1/invites/cancel", Cancel},
                           {"POST /api/v1/invites/reject", Reject},
                           {"POST /api/v1/invites/token", CreateToken},
                           {"POST /api/v1/invites/token/claim", ClaimToken}}};
}

}  // namespace Backend
