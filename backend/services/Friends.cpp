#include "backend/Service.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"
#include "engine/core/DateText.h"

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

bool HaveAccount(const Call& call, const std::string& account) {
    return !call.database
                .Run("SELECT 1 FROM accounts WHERE tenant = ? AND id = ?", {call.player.tenant, account})
                .empty();
}

// Whether there was one.
bool TakeInvite(const Call& call, const std::string& sender, const std::string& receiver) {
    return !call.database
                .Run(
                    "DELETE FROM friend_invites WHERE tenant = ? AND sender = ? AND receiver = ? RETURNING 1",
                    {call.player.tenant, sender, receiver})
                .empty();
}

// Each of them has the other, so that both find them.
Answer MakeFriends(const Call& call, const std::string& other) {
    const std::string &tenant = call.player.tenant, &own = call.player.id;
    TakeInvite(call, own, other);
    TakeInvite(call, other, own);
    const std::string now = Engine::ToIsoText(Engine::Clock::Current().UtcNow());
    const bool isNew =
        !call.database
             .Run("INSERT OR IGNORE INTO friends VALUES (?, ?, ?, ?), (?, ?, ?, ?) RETURNING 1",
                  {tenant, own, other, now, tenant, other, own, now})
             .empty();
    return Json{{"firstTime", isNew}};
}

Answer Create(const Call& call, const InviteRequest& wanted) {
    const std::string &own = call.player.id, &other = wanted.destinationAccountId;
    if (other == own) return Answer::Error(400, "Nobody is their own friend");
    if (!HaveAccount(call, other)) return Answer::Error(404, "There is no such player");
    const bool areFriends = !call.database
                                 .Run("SELECT 1 FROM friends WHERE tenant = ? AND account = ? AND friend = ?",
                                      {call.player.tenant, own, other})
                                 .empty();
    if (areFriends) return Answer::Error(400, "They are friends already");
    call.database.Run("INSERT OR IGNORE INTO friend_invites VALUES (?, ?, ?)",
                      {call.player.tenant, own, other});
    return call.IsTooMuchIn("friend_invites", "sender")
               ? Answer::Error(409, "Others should answer first: these are too many invitations")
               : Answer();
}

const char* const noInvite = "There is no such invitation";

Answer Accept(const Call& call, const InviteRequest& wanted) {
    return TakeInvite(call, wanted.destinationAccountId, call.player.id)
               ? MakeFriends(call, wanted.destinationAccountId)
               : Answer::Error(404, noInvite);
}

Answer Cancel(const Call& call, const InviteRequest& wanted) {
    return TakeInvite(call, call.player.id, wanted.destinationAccountId) ? Answer()
                                                                         : Answer::Error(404, noInvite);
}

Answer Reject(const Call& call, const InviteRequest& wanted) {
    return TakeInvite(call, wanted.destinationAccountId, call.player.id) ? Answer()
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
    return MakeFriends(call, found[0][0]);
}

Json Accounts(const std::vector<Row>& rows) {
    Json accounts = Json::array();
    for (const Row& row : rows) accounts.push_back({{"accountId", row[0]}});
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
        answer["incomingInvites"] = Accounts(call.database.Run(
            "SELECT sender FROM friend_invites WHERE tenant = ? AND receiver = ?", {tenant, own}));
        answer["outgoingInvites"] = Accounts(call.database.Run(
            "SELECT receiver FROM friend_invites WHERE tenant = ? AND sender = ?", {tenant, own}));
    }
    return answer;
}

}  // namespace

// Knows who is whose friend, and who would like to be.
Service Friends() {
    return {.names = {"friends"},
            .tables = {"friends (tenant TEXT, account TEXT, friend TEXT, since TEXT, "
                       "PRIMARY KEY (tenant, account, friend)) WITHOUT ROWID",
                       "friend_invites (tenant TEXT, sender TEXT, receiver TEXT, "
                       "PRIMARY KEY (tenant, sender, receiver)) WITHOUT ROWID",
                       "friend_tokens (tenant TEXT, token TEXT, account TEXT, PRIMARY KEY (tenant, token)) "
                       "WITHOUT ROWID"},
            .indexes = {"friend_tokens_of_player ON friend_tokens (tenant, account)"},
            .operations = {{"GET /api/v1/relationships", List},
                           {"POST /api/v1/invites/create", Create},
                           {"POST /api/v1/invites/accept", Accept},
                           {"POST /api/v1/invites/cancel", Cancel},
                           {"POST /api/v1/invites/reject", Reject},
                           {"POST /api/v1/invites/token", CreateToken},
                           {"POST /api/v1/invites/token/claim", ClaimToken}}};
}

}  // namespace Backend
