/*
 * Decides which account this device plays as, and remembers it. The constructor loads the player's
 * file, or generates a player when that fails or an account is wanted. Account identifier and
 * token live in the shared PlatformIdentity, the other values here, and Save writes both together.
 * UpdatePlayer and TakeNewAccountId change them later and save at once.
 */
#include "platform/accounts/PlatformPlayer.h"

#include "engine/core/Uuid.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/UUIDValidator.h"

namespace Vuderaz::Platform {
namespace {

using Account::AccountFile;
using Account::PlayerAccount;

// Where the game kept its players before they had a file. The first key that is there decides.
std::string OldOrNewId() {
    for (const char* key : {"Dired.Core.PlayerProfile.PlayerId", "Vuderaz.PlayerProfile.PlayerId"}) {
        const Engine::PreferenceStore& preferences = Engine::PreferenceStore::Current();
        if (!preferences.Has(key)) continue;
        std::string old = preferences.Get(key, "");
        if (IsValidUUID(old)) return old;
        // A value that isn't a UUID under the first key ends the search too: the second key isn't
        // tried, and the player gets a new identifier.
        break;
    }
    return Engine::NewUuid();
}

}  // namespace

PlatformPlayer::PlatformPlayer(PlatformIdentity& identity, const std::optional<std::string>& wantedAccount,
                               PlayerFile file, const AccountFile& accountFile, PlatformLogger logger)
    : identity(identity),
      file(std::move(file)),
      logger(std::move(logger)) {
    // A wanted account skips Load, and the Save in Generate then replaces the remembered player.
    if (wantedAccount || !Load(accountFile)) Generate(wantedAccount, accountFile);
}

const std::string& PlatformPlayer::AccountId() const { return identity.accountId; }
const std::string& PlatformPlayer::AuthenticationToken() const { return identity.securityToken; }

bool PlatformPlayer::Load(const AccountFile& accountFile) {
    std::optional<PlayerRecord> record = file.Read();
    if (!record) {
        logger.LogInfo("[Player] No data found on storage.");
        return false;
    }
    // Earlier versions of the game could leave two of them, of which the public one was the player's.
    const bool isTorn = IsValidUUID(record->publicId) && record->publicId != record->accountId;
    // With A as the account and P as the public identifier, P wins. The token and the account file
    // go, as they may belong to A.
    if (isTorn) {
        record->accountId = record->publicId;
        record->authenticationToken.clear();
        accountFile.Delete();
    }
    // Checked before anything is moved into identity, so a refused record leaves no trace there.
    if (!IsValidUUID(record->accountId)) {
        logger.LogWarning("[Player] Cached AccountID is not UUID-compliant, ignoring cache");
        return false;
    }
    identity.accountId = std::move(record->accountId);
    identity.securityToken = std::move(record->authenticationToken);
    name = std::move(record->name);
    privateId = std::move(record->privateId);
    banReason = std::move(record->banReason);
    // Save reads identity and the members, so it has to wait until they are filled. It writes one
    // identifier to both places, and the next run finds them equal.
    if (isTorn) Save();
    return true;
}

void PlatformPlayer::Generate(const std::optional<std::string>& wantedAccount,
                              const AccountFile& accountFile) {
    logger.LogInfo("[Player] Generating new player data.");
    name = "player-editor";
    privateId = Engine::NewUuid();
    // A token goes with its account. If the account file gives the identifier below, its token is
    // still in that file, where the account manager looks first.
    identity.securityToken.clear();
    if (wantedAccount) {
        identity.accountId = *wantedAccount;
    } else if (const std::optional<PlayerAccount> account = accountFile.Read();
               account && IsValidUUID(account->id)) {
        // Only the player's own file was lost.
        identity.accountId = account->id;
    } else {
        identity.accountId = OldOrNewId();
    }
    Save();
}

void PlatformPlayer::UpdatePlayer(const PlayerAccount& account) {
    identity.accountId = account.id;
    identity.securityToken = account.securityToken;
    // PlayerRecord has no place for this date, so unlike the reason it is gone after a restart.
    bannedUntil = account.bannedUntil;
    banReason = account.banReason.value_or("");
    Save();
}

void PlatformPlayer::TakeNewAccountId() {
    identity.accountId = Engine::NewUuid();
    // Without a token the account manager creates an account for the new identifier instead of
    // signing in.
    identity.securityToken.clear();
    Save();
}

void PlatformPlayer::Save() const {
    const Engine::Result<> written =
        file.Write({name, AccountId(), privateId, AccountId(), AuthenticationToken(), banReason});
    if (!written) {
        logger.LogWarning(written.error(), "[Player] Failed to save data due to IO error: {0}",
                          Engine::Describe(written.error()));
    }
}

}  // namespace Vuderaz::Platform
