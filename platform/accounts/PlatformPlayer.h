#pragma once

#include <optional>
#include <string>

#include "engine/core/DateTime.h"
#include "platform/accounts/AccountFile.h"
#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

struct PlatformIdentity;

// The player as the device remembers them from run to run.
struct PlayerRecord {
    std::string name;
    std::string accountId, privateId, publicId;
    std::string authenticationToken;
    std::string banReason;

    static auto Fields() {
        using Own = PlayerRecord;
        return Engine::Members<&Own::name, &Own::accountId, &Own::privateId, &Own::publicId,
                               &Own::authenticationToken, &Own::banReason>();
    }
    friend bool operator==(const PlayerRecord&, const PlayerRecord&) = default;
};
using PlayerFile = SecretFile<PlayerRecord, &PlayerRecord::authenticationToken>;

// Who plays on this device. A new player's account gets its identifier here, long before a server hears of
// it.
class PlatformPlayer {
public:
    // Plays as the given account where there is one, instead of the player that the device remembers.
    PlatformPlayer(PlatformIdentity& identity, const std::optional<std::string>& wantedAccount,
                   PlayerFile file, const Account::AccountFile& accountFile, PlatformLogger logger);

    const std::string& Name() const { return name; }
    const std::string& PrivatePlayerId() const { return privateId; }
    // The one by which other players know this one.
    const std::string& PublicPlayerId() const { return AccountId(); }
    const std::string& AccountId() const;
    const std::string& AuthenticationToken() const;
    // The first day of all when the player isn't banned. Known once a server has told.
    Engine::DateTime BannedUntil() const { return bannedUntil; }
    const std::string& BanReason() const { return banReason; }

    void UpdatePlayer(const Account::PlayerAccount& account);
    // The identifier turned out to be somebody else's.
    void TakeNewAccountId();

private:
    bool Load(const Account::AccountFile& accountFile);
    void Generate(const std::optional<std::string>& wantedAccount, const Account::AccountFile& accountFile);
    void Save() const;

    // The platform's services look there for the account and its token.
    PlatformIdentity& identity;
    PlayerFile file;
    PlatformLogger logger;
    std::string name, privateId, banReason;
    Engine::DateTime bannedUntil;
};

}  // namespace Vuderaz::Platform
