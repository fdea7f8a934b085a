#include "backend/Service.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"

namespace Backend {
namespace {

using Engine::Json;

// Of all that is told of a device, only its name matters here.
struct AccountData {
    std::string fiu;

    static auto Fields() { return Engine::Members<&AccountData::fiu>(); }
};

struct CreateRequest {
    std::string tenantId, id;
    Json accountData;

    static auto Fields() {
        return Engine::Members<&CreateRequest::tenantId, &CreateRequest::id, &CreateRequest::accountData>();
    }
};

struct SignInRequest {
    std::string tenantId, accountId, securityToken;
    Json accountData;

    static auto Fields() {
        using Own = SignInRequest;
        return Engine::Members<&Own::tenantId, &Own::accountId, &Own::securityToken, &Own::accountData>();
    }
};

std::string Now() { return Engine::ToIsoText(Engine::Clock::Current().UtcNow()); }

std::string DeviceOf(const Json& accountData) { return Engine::ReadAs<AccountData>(accountData).fiu; }

Answer Create(const Call& call, const CreateRequest& wanted) {
    const std::string device = DeviceOf(wanted.accountData);
    if (wanted.tenantId.empty() || wanted.id.empty()) return Answer::Error(400, "An account needs its names");

    // An answer may get lost, and the game with it. Until a player has used their token, the device that
    // asked for the account may ask once more.
    const std::vector<Row> known = call.database.Run(
        "SELECT device, signedIn FROM accounts WHERE tenant = ? AND id = ?", {wanted.tenantId, wanted.id});
    const bool isAskedAgain =
        !known.empty() && !device.empty() && known[0][0] == device && known[0][1].empty();
    if (!known.empty() && !isAskedAgain) return Answer::Error(409, "There is such an account");

    const std::string token = Engine::ToHex(Engine::SecretBytes(32)), now = Now();
    call.database.Run("INSERT OR REPLACE INTO accounts VALUES (?, ?, ?, ?, ?, '')",
                      {wanted.tenantId, wanted.id, DigestOf(token), device, now});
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

Answer SignIn(const Call& call, const SignInRequest& player) {
    const std::vector<Row> known = call.database.Run("SELECT token FROM accounts WHERE tenant = ? AND id = ?",
                                                     {player.tenantId, player.accountId});
    const std::string digest = DigestOf(player.securityToken);
    if (known.empty()) {
        // Made by a backend whose memory was thrown away. The player shouldn't suffer for it.
        call.database.Run("INSERT INTO accounts VALUES (?, ?, ?, ?, ?, '')",
                          {player.tenantId, player.accountId, digest, DeviceOf(player.accountData), Now()});
    } else if (known[0][0] != digest) {
        return Answer::Error(401, "This isn't the player's token");
    }
    call.database.Run("UPDATE accounts SET signedIn = ? WHERE tenant = ? AND id = ?",
                      {Now(), player.tenantId, player.accountId});
    return Json{{"accountId", player.accountId}};
}

}  // namespace

// Gives players their accounts, and signs them in.
Service Authentication() {
    return {
        .names = {"authentication"},
        .tables = {"accounts (tenant TEXT, id TEXT, token TEXT, device TEXT, created TEXT, signedIn TEXT, "
                   "PRIMARY KEY (tenant, id)) WITHOUT ROWID"},
        .operations = {{"POST /accounts", Create, Asks::Anybody},
                       {"POST /accounts:authenticate", SignIn, Asks::Anybody}}};
}

}  // namespace Backend
