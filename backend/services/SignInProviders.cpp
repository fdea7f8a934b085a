#include "backend/Service.h"
#include "engine/core/Crypto.h"

namespace Backend {
namespace {

using Engine::Json;

struct LinkRequest {
    std::string tenantId, providerUserId, providerUserToken, accountId;

    static auto Fields() {
        using Own = LinkRequest;
        return Engine::Members<&Own::tenantId, &Own::providerUserId, &Own::providerUserToken,
                               &Own::accountId>();
    }
};

struct UnlinkRequest {
    std::string tenantId, accountId;

    static auto Fields() { return Engine::Members<&UnlinkRequest::tenantId, &UnlinkRequest::accountId>(); }
};

Json ProvidersOf(const Player& player, Database& database) {
    Json providers = Json::array();
    for (const Row& row : database.Run(
             "SELECT provider, user FROM identities WHERE tenant = ? AND account = ? ORDER BY provider",
             {player.tenant, player.id})) {
        providers.push_back({{"providerName", row[0]}, {"providerUserId", row[1]}});
    }
    return providers;
}

// No provider can be asked here. Whoever started the servers, and those who share their folder, are believed.
bool IsProof(const std::string& token, const Settings& settings) {
    return !token.empty() && token == settings.proof;
}

// Who signs in with a provider gets the account that belongs to them there, on whatever device.
Answer Recover(const Call& call) {
    if (!IsProof(call.Query("providerUserToken"), call.settings))
        return Answer::Error(401, "This proves nothing");
    const std::string tenant = call.Query("tenantId"), user = call.Query("providerUserId");
    const std::vector<Row> link =
        call.database.Run("SELECT account FROM identities WHERE tenant = ? AND provider = ? AND user = ?",
                          {tenant, call.path[1], user});
    if (link.empty()) return Answer::Error(404, "Nobody has linked an account with this");
    const Player player{tenant, link[0][0]};
    // The player's other devices keep theirs.
    const std::string own = Engine::ToHex(Engine::SecretBytes(32));
    call.database.Run("INSERT INTO tokens VALUES (?, ?, ?)", {player.tenant, player.id, DigestOf(own)});
    return Json{{"account", {{"tenantId", player.tenant}, {"id", player.id}, {"securityToken", own}}},
                {"providers", ProvidersOf(player, call.database)}};
}

Answer Link(const Call& call, const LinkRequest& wanted) {
    if (wanted.accountId != call.player.id) return Answer::Error(403, "This is somebody else's account");
    if (wanted.providerUserId.empty() || wanted.providerUserToken.empty())
        return Answer::Error(400, "Nobody has signed in");
    if (!IsProof(wanted.providerUserToken, call.settings)) return Answer::Error(401, "This proves nothing");
    const std::vector<Row> known =
        call.database.Run("SELECT account FROM identities WHERE tenant = ? AND provider = ? AND user = ?",
                          {call.player.tenant, call.path[1], wanted.providerUserId});
    if (!known.empty() && known[0][0] != call.player.id)
        return Answer::Error(409, "This belongs to another account");
    // Whoever signed in there before still finds it: the device may be theirs, and only lent.
    call.database.Run(
        "INSERT OR IGNORE INTO identities (tenant, provider, user, account) VALUES (?, ?, ?, ?)",
        {call.player.tenant, call.path[1], wanted.providerUserId, call.player.id});
    return Json{{"account", {{"tenantId", call.player.tenant}, {"id", call.player.id}}},
                {"providers", ProvidersOf(call.player, call.database)}};
}

Answer Unlink(const Call& call, const UnlinkRequest& wanted) {
    if (wanted.accountId != call.player.id) return Answer::Error(403, "This is somebody else's account");
    call.database.Run("DELETE FROM identities WHERE tenant = ? AND provider = ? AND account = ?",
                      {call.player.tenant, call.path[1], call.player.id});
    return {};
}

Answer List(const Call& call) {
    if (call.path[1] != call.player.id) return Answer::Error(403, "This is somebody else's account");
    return Json{{"providers", ProvidersOf(call.player, call.database)}};
}

}  // namespace

// Links accounts with what players have elsewhere, so that they find them again on another device.
Service SignInProviders() {
    return {.names = {"authentication"},
            .tables = {"identities (tenant TEXT, provider TEXT, user TEXT, proof TEXT, account TEXT, "
                       "PRIMARY KEY (tenant, provider, user)) WITHOUT ROWID",
                       // Those that came with a recovery.
                       "tokens (tenant TEXT, id TEXT, token TEXT, PRIMARY KEY (tenant, id, token)) "
                       "WITHOUT ROWID"},
            .indexes = {"identities_of_player ON identities (tenant, account)"},
            .operations = {{"GET /providers/*/accounts", Recover, Asks::WhoeverKnows},
                           {"POST /providers/*/accounts", Link},
                           {"PUT /providers/*/accounts", Unlink},
                           {"GET /accounts/*/providers", List}}};
}

}  // namespace Backend
