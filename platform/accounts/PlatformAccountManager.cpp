/*
 * Signs the player in at the authentication service. CreateOrAuthenticate queues the caller, then
 * lets FindAccount say whether the device knows a token: Authenticate is sent if it does, Create
 * if not. Both answers end in Succeed or Fail, which set the status, empty the queue of callers
 * and raise the events. An answer counts while its number still equals questions, so a later
 * request makes an earlier one void. Once the player is signed in, Doubt has to set the status
 * back before CreateOrAuthenticate or CreateAgain sends anything.
 */
#include "platform/accounts/PlatformAccountManager.h"

#include <utility>

#include "engine/core/EnumNames.h"
#include "engine/core/Text.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/core/telemetry/PlatformMetrics.h"

namespace Vuderaz::Platform::Account {
namespace {

// HTTP's Conflict, which Create reads as an identifier that is already taken.
constexpr int conflict = 409;

Counter& CountOf(PlatformMetrics& metrics, const std::string& what, std::string description) {
    return metrics.CreateCounter("vuderaz.platform.sdk.account_manager.authentication." + what,
                                 "Account Manager SDK " + std::move(description));
}

PlatformRequest Ask(const std::string& path, std::string body) {
    PlatformRequest request{HTTPMethod::Post,
                            "https://" + std::string(PlatformServiceHosts::AuthenticationHost) + path,
                            std::move(body)};
    // The player waits for it, and is asked whether to try again.
    request.options = {.requestTimeout = std::chrono::seconds(8), .exponentialBackoffMaxAttempts = 1};
    return request;
}

}  // namespace

PlatformAccountManager::PlatformAccountManager(IPlatformNetworking& networking,
                                               PlatformIdentification& identification, PlatformPlayer& player,
                                               const IPlatformDeviceInfo& device, PlatformMetrics& metrics,
                                               AccountFile file, PlatformLogger logger)
    : networking(networking),
      identification(identification),
      player(player),
      device(device),
      file(std::move(file)),
      logger(std::move(logger)),
      accountsCreated(CountOf(metrics, "accounts_created", "created accounts")),
      accountCreationFailures(CountOf(metrics, "account_creation_failures", "account creation failures")),
      accountsAuthenticated(CountOf(metrics, "accounts_authenticated", "authenticated accounts")),
      accountAuthenticationFailures(
          CountOf(metrics, "account_authentication_failures", "account authentication failures")) {}

void PlatformAccountManager::CreateOrAuthenticate(Callback callback) {
    if (status == AuthenticationStatus::Authenticated) {
        if (callback) callback({});
        return;
    }
    // The caller joins the queue before the status is looked at, so three calls during one attempt
    // cost one request and get three answers.
    if (callback) waiting.push_back(std::move(callback));
    if (status == AuthenticationStatus::Authenticating) return;
    // Set before sending: if the answer came inside SendRequest, setting it later would overwrite
    // the result.
    status = AuthenticationStatus::Authenticating;

    if (std::optional<PlayerAccount> known = FindAccount()) {
        logger.LogInfo("[AccountManager] Player account found. Authenticating account.");
        Authenticate(*std::move(known));
    } else {
        logger.LogInfo("[AccountManager] Player account not found. Creating a new account.");
        Create();
    }
}

// The device remembers the account's token in two files, of which one may be lost.
std::optional<PlayerAccount> PlatformAccountManager::FindAccount() const {
    std::optional<PlayerAccount> stored = file.Read();
    // With account A in the file and B as the player, as after TakeNewAccountId, the file is
    // deleted and the search goes on with the token kept for B.
    if (stored && stored->id != player.AccountId()) {
        file.Delete();
        stored.reset();
    }
    if (stored && !stored->securityToken.empty()) return stored;
    if (player.AuthenticationToken().empty()) return std::nullopt;
    // Tenant, identifier and token are what a sign-in needs. The rest stays at its defaults until
    // Authenticate fills in accountData.
    return PlayerAccount{identification.Game().TenantId(), player.AccountId(), player.AuthenticationToken()};
}

// The values follow the order in which PlayerAccountData declares its fields. Its nine fields are
// strings, so two values that changed places would still compile and reach the service under the
// wrong names.
PlayerAccountData PlatformAccountManager::BuildAccountData() const {
    const PlatformIdentity& game = identification.Game();
    return {identification.DeviceId(),
            game.bundleId,
            Engine::ToLower(Engine::NameOf(device.System().platform)),
            game.gameBuildNumber,
            device.Model(),
            game.gameVersion,
            device.Region().languageCode,
            device.System().version,
            device.Region().countryCode};
}

// Sends nothing while an attempt runs or the player counts as signed in, nor without a known
// token. Callers who join through CreateOrAuthenticate meanwhile are told this request's result.
void PlatformAccountManager::CreateAgain() {
    const std::optional<PlayerAccount> known = FindAccount();
    if (!known || status != AuthenticationStatus::Unauthenticated) return;
    status = AuthenticationStatus::Authenticating;
    Create(known->securityToken);
}

void PlatformAccountManager::Create(const std::string& knownToken) {
    // A device that can't keep a key proves nothing, and gets an account nevertheless.
    const Engine::Result<std::string> proof = file.Keeper().ProofFor(player.AccountId());
    const CreateRequest request{identification.Game().TenantId(), player.AccountId(), BuildAccountData(),
                                proof ? *proof : std::string()};
    networking.SendRequest<CreateResponse>(
        // Services that know only the first would give another token, with which the player gets in there and
        // nowhere else any more.
        knownToken.empty() ? Ask("/accounts", ToJson(request))
                           : Ask("/accounts:restore", ToJson(CreateAgainRequest{request, knownToken})),
        [this, question = ++questions](const PlatformNetworkResponse<CreateResponse>& response) {
            // If TakeOver has sent number 2 in the meantime, the answer to number 1 ends here,
            // before it can touch the status, the file or the counters.
            if (question != questions) return;
            if (response.error) {
                // It belongs to somebody, and nothing here proves that it is this player. The next attempt
                // would end the same way.
                if (response.statusCode == conflict) player.TakeNewAccountId();
                // The new identifier is in place before the callers are told. One who tries again
                // at once already asks with it: FindAccount drops the old file, finds no token,
                // and Create runs.
                return Fail({response.statusCode, ErrorText(response)}, accountCreationFailures);
            }
            const PlayerAccount& created = response.data.account;
            // Without an identifier and a token the account couldn't be used at the next start, so
            // this is a failure, with a code of 500 that is set here and not by the service.
            if (response.deserializationException || created.id.empty() || created.securityToken.empty()) {
                return Fail({500, "Failed to deserialize server response. Account was not persisted."},
                            accountCreationFailures);
            }
            Succeed(created, accountsCreated);
        });
}

void PlatformAccountManager::Authenticate(PlayerAccount known) {
    known.accountData = BuildAccountData();
    // Holds copies, so that known can be moved into the callback below, whichever argument is
    // evaluated first.
    const AuthenticateRequest request{identification.Game().TenantId(), known.id, known.securityToken,
                                      known.accountData};
    networking.SendRequest<Engine::Json>(
        Ask("/accounts:authenticate", ToJson(request)),
        [this, question = ++questions,
         known = std::move(known)](const PlatformNetworkResponse<Engine::Json>& response) {
            if (question != questions) return;
            if (response.error)
                return Fail({response.statusCode, ErrorText(response)}, accountAuthenticationFailures);
            // The answer's body isn't read. What is kept is the known account with its fresh
            // accountData.
            Succeed(known, accountsAuthenticated);
        });
}

void PlatformAccountManager::Doubt() {
    if (status == AuthenticationStatus::Authenticated) status = AuthenticationStatus::Unauthenticated;
}

// During an attempt, the new request takes the next number and so voids the one on its way, while
// the queue stays and is told the new result. Otherwise the account is kept and the status stays
// as it is.
void PlatformAccountManager::TakeOver(PlayerAccount found) {
    found.accountData = BuildAccountData();
    Keep(std::move(found));
    if (status == AuthenticationStatus::Authenticating) Authenticate(*account);
}

// A failed write is logged and doesn't stop the sign-in. The account is stored before the event is
// raised, so listeners who call Account() find the new one.
void PlatformAccountManager::Keep(PlayerAccount signedIn) {
    if (const Engine::Result<> written = file.Write(signedIn); !written) {
        logger.LogError(written.error(),
                        "[AccountManager] Failed to save player account data due to IO error: {0}",
                        Engine::Describe(written.error()));
    }
    account = std::move(signedIn);
    OnPlayerAccountDataReceived(*account);
}

// Listeners to OnPlayerAccountDataReceived are called before the status changes, callers and
// OnAuthenticated after it. This may run again after Doubt, with the same whenSignedIn as the
// first time.
void PlatformAccountManager::Succeed(PlayerAccount signedIn, Counter& counter) {
    Keep(std::move(signedIn));
    status = AuthenticationStatus::Authenticated;
    Tell({});
    whenSignedIn.TrySet();
    OnAuthenticated();
    counter.Add(1);
}

void PlatformAccountManager::Fail(PlatformAccountError error, Counter& counter) {
    // Whoever is told may want to try again at once.
    status = AuthenticationStatus::Unauthenticated;
    // A callback may start another attempt in here, so the status can be Authenticating again by
    // the time the event is raised.
    Tell({error});
    OnFailedToAuthenticate(error);
    counter.Add(1, {{"status_code", std::to_string(error.code)}});
}

// The list is taken out before the first callback runs. One that calls CreateOrAuthenticate again
// joins a new list instead of growing the one being walked.
void PlatformAccountManager::Tell(const PlatformAuthenticationResult& result) {
    for (const Callback& callback : std::exchange(waiting, {})) callback(result);
}

}  // namespace Vuderaz::Platform::Account
