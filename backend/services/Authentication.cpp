#include "backend/Bounds.h"
#include "backend/Service.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"

namespace Backend {
namespace {

using Engine::Json;

struct CreateRequest {
    std::string tenantId, id, deviceProof;
    // Of an account that was lost here. The device keeps it.
    std::string securityToken;
    Json accountData;

    static auto Fields() {
        using Own = CreateRequest;
        return Engine::Members<&Own::tenantId, &Own::id, &Own::deviceProof, &Own::securityToken,
                               &Own::accountData>();
    }
};

struct SignInRequest {
    std::string tenantId, accountId, securityToken;

    static auto Fields() {
        using Own = SignInRequest;
        return Engine::Members<&Own::tenantId, &Own::accountId, &Own::securityToken>();
    }
};

std::string Now() { return Engine::ToIsoText(Engine::Clock::Current().UtcNow()); }

// They lie in the database for good, and nobody may be taken for a bot.
bool AreNames(const std::string& tenant, const std::string& id) {
    return Bounds::IsName(tenant) && Bounds::IsName(id) && !id.starts_with(Player::botPrefix);
}

// Who it was nobody knows any more, only that it was somebody.
std::string TraceOf(const Player& player) { return DigestOf(player.tenant + '\n' + player.id); }

bool IsDeleted(const Player& player, Database& database) {
    return !database.Run("SELECT 1 FROM deleted_accounts WHERE trace = ?", {TraceOf(player)}).empty();
}

void Forget(const Call& call) {
    for (const char* table : {"accounts", "tokens"})
        call.database.Run("DELETE FROM " + std::string(table) + " WHERE tenant = ? AND id = ?",
                          {call.player.tenant, call.player.id});
    call.database.Run("INSERT OR IGNORE INTO deleted_accounts VALUES (?)", {TraceOf(call.player)});
}

// The same whenever a device asks for its account: what it asked twice may arrive in either order, and it
// keeps the answer to one of them.
std::string TokenFor(const CreateRequest& wanted) {
    if (!wanted.securityToken.empty()) return wanted.securityToken;
    return Engine::ToHex(wanted.deviceProof.empty() ? Engine::SecretBytes(32)
                                                    : Engine::Sha256("token\n" + wanted.deviceProof));
}

Answer Create(const Call& call, const CreateRequest& wanted) {
    if (!AreNames(wanted.tenantId, wanted.id)) return Answer::Error(400, "An account needs its names");

    // An answer may get lost, and the game with it. The device that asked for the account may ask once more.
    // Names prove nothing, as others know them.
    const std::string proof = wanted.deviceProof.empty() ? "" : DigestOf(wanted.deviceProof);
    const std::vector<Row> known = call.database.Run(
        "SELECT device FROM accounts WHERE tenant = ? AND id = ?", {wanted.tenantId, wanted.id});
    if (IsDeleted({wanted.tenantId, wanted.id}, call.database))
        return Answer::Error(409, "There was such an account");
    if (!known.empty() && (proof.empty() || known[0][0] != proof))
        return Answer::Error(409, "There is such an account");

    const std::string now = Now(), token = TokenFor(wanted);
    call.database.Run("INSERT OR REPLACE INTO accounts VALUES (?, ?, ?, ?, ?, '')",
                      {wanted.tenantId, wanted.id, DigestOf(token), proof, now});
    const Json account{{"tenantId", wanted.tenantId},
                       {"id", wanted.id},
                       {"securityToken", token},
                       {"bannedUntil", Engine::ToIsoText({})},
                       {"banReason", nullptr},
                       {"lastLogin", now},
                       {"createdAt", now},
                       {"updatedAt", now},
                       {"accountData", wanted.accountData}};
    return Json{{"account", account}};
}

Answer SignIn(const Call& call, const SignInRequest& wanted) {
    const Player player{wanted.tenantId, wanted.accountId};
    const std::string& token = wanted.securityToken;
    if (!IsTokenOf(player, token, call.database)) {
        const bool isKnown =
            !call.database
                 .Run("SELECT 1 FROM accounts WHERE tenant = ? AND id = ?", {player.tenant, player.id})
                 .empty();
        if (isKnown) return Answer::Error(401, "This isn't the player's token");
        if (IsDeleted(player, call.database))
            return Answer::Error(410, "The player has deleted this account");
        if (!call.settings.isForOnePlayer || token.empty() || !AreNames(player.tenant, player.id))
            return Answer::Error(404, "There is no such account");
        // Made by a backend whose memory was thrown away. The player shouldn't suffer for it.
        call.database.Run("INSERT INTO accounts VALUES (?, ?, ?, '', ?, '')",
                          {player.tenant, player.id, DigestOf(token), Now()});
    }
    call.database.Run("UPDATE accounts SET signedIn = ? WHERE tenant = ? AND id = ?",
                      {Now(), player.tenant, player.id});
    return Json{{"accountId", player.id}};
}

}  // namespace

// Gives players their accounts, and signs them in.
Service Authentication() {
    return {
        .names = {"authentication"},
        .tables = {"accounts (tenant TEXT, id TEXT, token TEXT, device TEXT, created TEXT, signedIn TEXT, "
                   "PRIMARY KEY (tenant, id)) WITHOUT ROWID",
                   "deleted_accounts (trace TEXT PRIMARY KEY) WITHOUT ROWID"},
        .operations = {{"POST /accounts", Create, Asks::Anybody},
                       {"POST /accounts:restore", Create, Asks::Anybody},
                       {"POST /accounts:authenticate", SignIn, Asks::WhoeverKnows}},
        .forget = Forget};
}

}  // namespace Backend
