#pragma once

#include <functional>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "platform/accounts/PlayerAccount.h"
#include "platform/accounts/providers/LocalSignIn.h"
#include "platform/accounts/providers/LoginProvider.h"
#include "platform/accounts/providers/ProviderType.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform {
class Counter;
}

namespace Vuderaz::Platform::Account {

class PlatformAccountManager;

// Why an account couldn't be linked or found.
class AccountLinkError : public std::runtime_error {
public:
    enum class Kind {
        LoginWithProviderFailed,
        NoAccountFound,
        ProviderAlreadyAssociatedWithAnotherAccount,
        InternalError
    };

    AccountLinkError(Kind kind, const std::string& message, std::string alreadyAssociatedAccountId = {})
        : std::runtime_error(message),
          kind(kind),
          alreadyAssociatedAccountId(std::move(alreadyAssociatedAccountId)) {}

    Kind kind;
    // The other account, where there is one.
    std::string alreadyAssociatedAccountId;
};

// Links the player's account with what they have elsewhere, so that they find it again on another device, or
// when this one has lost it.
class LoginController {
public:
    explicit LoginController(VuderazPlatform& platform);

    // Signs the player in there first, where they aren't. An account that is linked already stays as it is.
    Engine::Task<Result<>> AssociateAccountWithProvider(ProviderType type);
    // Plays with the account that is found there from now on. The game has to begin anew, with another
    // platform: the services of this one go on with what they know of the player before.
    Engine::Task<Result<>> RecoverAccountFromProvider(ProviderType type);
    Engine::Task<Result<>> DisassociateAccountFromProvider(ProviderType type);
    // With whom this account is linked.
    Engine::Task<Result<std::vector<ProviderType>>> LoadAssociatedProviders();

    // What somebody looks like there, by their id.
    Engine::Task<Result<Engine::Picture>> FindPicture(ProviderType type, std::string owner) const {
        return local.at(type).FindPicture(std::move(owner));
    }

    // What the player is called there, and whom they know, by their ids.
    Engine::Task<Result<std::string>> FindName(ProviderType type) const;
    Engine::Task<Result<std::vector<std::string>>> FindFriends(ProviderType type) const;

    void Logout(ProviderType type) { providers.at(type).Logout(); }
    bool IsLogged(ProviderType type) const { return providers.at(type).Player().has_value(); }
    bool IsWaitingLoginResponse(ProviderType type) const {
        return providers.at(type).IsWaitingLoginResponse();
    }
    // Who the player is there. Only while they are signed in.
    const std::string& UserId(ProviderType type) const { return providers.at(type).Player().value().id; }
    bool IsAssociated(ProviderType type) const { return providers.at(type).isAssociated; }
    // Players never sign in with the one that believes whatever is typed.
    bool IsProviderEnabled(ProviderType type) const;

    // Asks a developer for an e-mail address; none when they think better of it.
    std::function<Engine::Task<std::optional<std::string>>()> askForEmail;
    // What comes of the others' sign-in on this machine. The test's is a fixed account of the social network.
    std::map<ProviderType, LocalSignIn> local;
    // What the servers on this machine take for a proof.
    std::string proofHere;

private:
    struct Provider {
        std::string providerName, providerUserId;
        static auto Fields() { return Engine::Members<&Provider::providerName, &Provider::providerUserId>(); }
    };
    struct Found {
        PlayerAccount account;
        std::vector<Provider> providers;
        static auto Fields() { return Engine::Members<&Found::account, &Found::providers>(); }
    };

    Engine::Task<LoginProvider::Answer> SignIn(ProviderType type) const;
    const std::string& ProofOf(const PlayerInfoFromProvider& user) const {
        return user.token == LocalSignIn::token ? proofHere : user.token;
    }
    Engine::Task<Result<Found>> FindAccount(ProviderType type, const PlayerInfoFromProvider& user) const;
    Engine::Task<Result<Found>> Link(ProviderType type, const PlayerInfoFromProvider& user) const;
    // Whether somebody who was signed in there, with this account, hasn't left during a wait.
    bool IsStill(ProviderType type, const PlayerInfoFromProvider& user, const std::string& account) const;
    Engine::Task<Result<Found>> FindProviders(const std::string& account,
                                              std::optional<PlatformNetworkingOptions> options = {}) const;
    // Who is signed in as somebody else than the account is linked with is signed out.
    void Follow(const std::vector<Provider>& linked);

    // Counts what has failed, and says it.
    static Exception Fail(Counter& failures, ProviderType type, int code, AccountLinkError::Kind kind,
                          const std::string& message, const std::string& otherAccount = {});
    struct AccountChange {
        ProviderType type;
        std::string before, now;
        bool isNewAccount = false;
        // Nobody will find the one before again.
        bool isDiscard = false;
    };
    void Tell(const AccountChange& change) const;
    void TellRecovery(AccountChange change, const Result<Found>& left) const;

    VuderazPlatform& platform;
    PlatformAccountManager& accounts;
    ServiceClient service;
    std::map<ProviderType, LoginProvider> providers;
    Counter &associations, &associationFailures, &recoveries, &recoveryFailures;
};

}  // namespace Vuderaz::Platform::Account
