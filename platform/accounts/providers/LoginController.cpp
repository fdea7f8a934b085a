/*
 * Links the player's account with sign-ins elsewhere, finds an account again through one of them,
 * and undoes links, all by way of the authentication service. Each provider type has a
 * LoginProvider that comes back to SignIn here; the user id and proof it yields then go to the
 * service. The service's list of links is the measure, and Follow brings sign-ins and association
 * flags into line with it. Sign-in and identity can change during a wait, so association and
 * recovery ask IsStill once the account has been looked up. Both count their successes and
 * failures.
 */
#include "platform/accounts/providers/LoginController.h"

#include "platform/accounts/PlatformAccountManager.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/providers/Facebook.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/core/telemetry/PlatformTelemetry.h"

namespace Vuderaz::Platform::Account {
namespace {

using Kind = AccountLinkError::Kind;

// Link fills this by position, and all four members are strings, so a changed order would still
// compile and send the values under the wrong names.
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

std::string NameOf(ProviderType type) { return std::string(ProviderTypes::ToCanonicalString(type)); }

// The test speaks as the social network.
std::string NameAtService(ProviderType type) {
    return NameOf(type == ProviderType::Test ? ProviderType::Facebook : type);
}

constexpr const char* notAvailable = "Login not available for the current platform";

Counter& CountOf(VuderazPlatform& platform, const std::string& what, const std::string& description) {
    return platform.Get<PlatformTelemetry>().Metrics().CreateCounter(
        "vuderaz.platform.sdk.account_manager." + what,
        "Account Manager SDK " + description + " for each provider");
}

// As others count them, beside the statuses of the service's answers.
namespace Code {
constexpr int loginFailed = 400, recoveryFailed = 1001, noAccountFound = 1003, notSignedIn = 1101,
              linkedElsewhere = 1103;
}

int CodeOf(const Exception& exception) {
    const auto* error = Engine::ErrorAs<ServiceError>(exception);
    // The service agreed, in words that nobody here understands.
    constexpr int agreed = 200;
    // An error that isn't a ServiceError is counted as 200 and never taken for a 404, so an answer
    // that can't be read doesn't lead to a new link.
    return error ? error->code : agreed;
}

Exception Failed(Kind kind, const std::string& message, const std::string& otherAccount = {}) {
    return Engine::MakeError<AccountLinkError>(kind, message, otherAccount);
}

std::string ReasonOf(const Exception& exception) {
    const bool isAnswered = Engine::ErrorAs<ServiceError>(exception);
    return (isAnswered ? "" : "Failed to deserialize the server response. Error=") +
           Engine::Describe(exception);
}

bool IsNotFound(const Exception& exception) { return CodeOf(exception) == 404; }

// The null exception lets an answer pass. Otherwise the status travels along as the code that
// CodeOf and IsNotFound read later.
Exception Judge(const PlatformAnswer& answer) {
    return answer.error ? Engine::MakeError<ServiceError>(answer.statusCode, ErrorText(answer)) : nullptr;
}

std::string LoginFault(ProviderType type, const Exception& reason) {
    return std::string(ProviderTypes::NameOf(type)) + ": Failed to log in. " + Engine::Describe(reason);
}

std::string IsGone(ProviderType type) {
    return std::string(ProviderTypes::NameOf(type)) + ": User not logged in.";
}

}  // namespace

LoginController::LoginController(VuderazPlatform& platform)
    : local{{ProviderType::GooglePlayGames, {}}, {ProviderType::Facebook, {}}, {ProviderType::Test, {}}},
      platform(platform),
      accounts(platform.Get<PlatformAccountManager>()),
      service(platform.Get<IPlatformNetworking>(), PlatformServiceHosts::AuthenticationHost, Judge),
      associations(CountOf(platform, "associated_providers", "associated accounts")),
      associationFailures(CountOf(platform, "provider_association_failures", "account association failures")),
      recoveries(CountOf(platform, "accounts_recovered", "recovered accounts")),
      recoveryFailures(CountOf(platform, "account_recovery_failures", "account recovery failures")) {
    // Every type gets an entry, also those that aren't enabled, because the other methods look
    // them up with `at`, which throws when there is none. The callbacks hold `this`, so the
    // controller has to stay where it was built.
    for (const ProviderType type : ProviderTypes::All) {
        // The name becomes part of the file's path: Dummy uses platform_dummy_provider.json. With
        // another name, a file written under the old one would no longer be found.
        const std::string name = type == ProviderType::Dummy ? "dummy" : NameOf(type);
        providers.emplace(type, LoginProvider(platform.File("platform_" + name + "_provider.json"),
                                              [this, type] { return SignIn(type); }));
    }
}

bool LoginController::IsProviderEnabled(ProviderType type) const {
    switch (type) {
        case ProviderType::GameCenter:
        case ProviderType::SignInWithApple: return false;
        case ProviderType::Dummy:
            // Needs both a way to ask and an environment other than production; SignIn relies on
            // this to withhold the question.
            return askForEmail && platform.Environment() != PlatformEnvironment::Production;
        default: return true;
    }
}

Engine::Task<LoginProvider::Answer> LoginController::SignIn(ProviderType type) const {
    if (type == ProviderType::Facebook) platform.Get<Facebook>().LogIn(Facebook::readPermissions);
    // An entry in `local` decides before anything else, so adding one for a type replaces its
    // usual sign-in.
    if (const auto here = local.find(type); here != local.end()) return here->second();
    if (type == ProviderType::DeviceId)
        return LocalSignIn{platform.Get<PlatformIdentification>().DeviceId()}();
    // `ask` is a parameter and not a capture, because a coroutine keeps its parameters in its own
    // frame, while captures would be gone with this temporary lambda. Types that aren't enabled
    // get an empty function and end with notAvailable.
    return [](auto ask) -> Engine::Task<LoginProvider::Answer> {
        if (!ask) co_return Engine::MakeError(notAvailable);
        const std::optional<std::string> address = co_await ask();
        if (!address) co_return Engine::MakeError("Canceled");
        co_return PlayerInfoFromProvider{*address, std::string(LocalSignIn::token)};
    }(IsProviderEnabled(type) ? askForEmail : nullptr);
}

Engine::Task<Result<std::string>> LoginController::FindName(ProviderType type) const {
    if (!IsLogged(type)) co_return Engine::MakeError("Nobody has signed in");
    // Needs an entry in `local` besides the sign-in, since `at` throws without one.
    const std::string& name = local.at(type).name;
    co_return name.empty() ? UserId(type) : name;
}

Engine::Task<Result<std::vector<std::string>>> LoginController::FindFriends(ProviderType type) const {
    if (!IsLogged(type)) co_return Engine::MakeError("Nobody has signed in");
    co_return local.at(type).friends;
}

// A 404 from here means that nobody has linked this user yet. Association goes on to Link then,
// while recovery ends with NoAccountFound.
Engine::Task<Result<LoginController::Found>> LoginController::FindAccount(
    ProviderType type, const PlayerInfoFromProvider& user) const {
    return service.Ask<Found>({.route = "GET /providers/*/accounts",
                               .ids = {NameAtService(type)},
                               .query = {{"tenantId", platform.Identity()->TenantId()},
                                         {"providerUserId", user.id},
                                         {"providerUserToken", ProofOf(user)}}});
}

Engine::Task<Result<LoginController::Found>> LoginController::Link(ProviderType type,
                                                                   const PlayerInfoFromProvider& user) const {
    const PlatformIdentity& player = *platform.Identity();
    return service.Ask<Found>(
        {.route = "POST /providers/*/accounts",
         .ids = {NameAtService(type)},
         .body = ToJson(LinkRequest{player.TenantId(), user.id, ProofOf(user), player.accountId})});
}

Engine::Task<Result<LoginController::Found>> LoginController::FindProviders(
    const std::string& account, std::optional<PlatformNetworkingOptions> options) const {
    return service.Ask<Found>({.route = "GET /accounts/*/providers",
                               .ids = {account},
                               .query = {{"tenantId", platform.Identity()->TenantId()}},
                               .options = options});
}

bool LoginController::IsStill(ProviderType type, const PlayerInfoFromProvider& user,
                              const std::string& account) const {
    // IsLogged comes first, because UserId throws when nobody is signed in. Comparing the id as
    // well catches a player who left and came back as somebody else during the wait.
    return IsLogged(type) && UserId(type) == user.id && platform.Identity()->accountId == account;
}

Engine::Task<Result<>> LoginController::AssociateAccountWithProvider(ProviderType type) {
    // A copy, since the identity may name another account after a wait, and IsStill has to compare
    // with the one that this began with.
    const std::string own = platform.Identity()->accountId;
    const auto fail = [=, this](int code, Kind kind, const std::string& message,
                                const std::string& otherAccount = {}) {
        return Fail(associationFailures, type, code, kind, message, otherAccount);
    };
    if (!accounts.Account()) {
        co_return fail(Code::notSignedIn, Kind::InternalError,
                       "Player not authenticated with the Authentication Service yet, you must authenticate "
                       "before calling this method");
    }
    const LoginProvider::Answer user = co_await providers.at(type).Login();
    if (!user)
        co_return fail(Code::loginFailed, Kind::LoginWithProviderFailed, LoginFault(type, user.error()));

    const Result<Found> known = co_await FindAccount(type, *user);
    if (!IsStill(type, *user, own)) co_return fail(Code::loginFailed, Kind::InternalError, IsGone(type));
    // If this account is A and the service names B, nothing is changed: the error carries B, and
    // the caller chooses between recovering it and logging out.
    if (known && known->account.id != own) {
        co_return fail(Code::linkedElsewhere, Kind::ProviderAlreadyAssociatedWithAnotherAccount,
                       "This provider already has an account associated with it. Call "
                       "RecoverAccountFromProvider or log out from the provider",
                       known->account.id);
    }
    bool isNewAccount = false;
    if (known) {
        Follow(known->providers);
    } else {
        // Only a 404 proves that there is no link yet. After any other error one might exist, so
        // none is made.
        if (!IsNotFound(known.error()))
            co_return fail(CodeOf(known.error()), Kind::InternalError, ReasonOf(known.error()));
        const Result<Found> linked = co_await Link(type, *user);
        if (!linked) co_return fail(CodeOf(linked.error()), Kind::InternalError, ReasonOf(linked.error()));
        // The answer lists the account's providers including the new one. One entry means that
        // this is its first link; with an earlier link there are two, and the account isn't new.
        isNewAccount = linked->providers.size() == 1;
    }
    // Both ids are the same, because linking doesn't change the account.
    Tell({type, own, own, isNewAccount});
    // Link's answer doesn't go through Follow, so the flag has to be set here.
    providers.at(type).isAssociated = true;
    associations.Add(1, {{"provider", NameOf(type)}});
    co_return Result<>();
}

// Unlike association, this doesn't ask for an authenticated account first, so that a player
// without one can still get theirs back. Until TakeOver, each failure leaves the present account
// in place.
Engine::Task<Result<>> LoginController::RecoverAccountFromProvider(ProviderType type) {
    const std::string own = platform.Identity()->accountId;
    const auto fail = [=, this](int code, Kind kind, const std::string& message) {
        return Fail(recoveryFailures, type, code, kind, message);
    };
    const LoginProvider::Answer user = co_await providers.at(type).Login();
    if (!user)
        co_return fail(Code::loginFailed, Kind::LoginWithProviderFailed, LoginFault(type, user.error()));

    const Result<Found> found = co_await FindAccount(type, *user);
    // Asked before the answer is looked at, so that an account found for somebody who has left
    // meanwhile is never taken over.
    if (!IsStill(type, *user, own)) co_return fail(Code::recoveryFailed, Kind::InternalError, IsGone(type));
    if (!found && IsNotFound(found.error()))
        co_return fail(Code::noAccountFound, Kind::NoAccountFound, ReasonOf(found.error()));
    if (!found) co_return fail(Code::recoveryFailed, Kind::InternalError, ReasonOf(found.error()));
    // An answer without an account must not replace the one that the player has.
    if (found->account.id.empty() || found->account.securityToken.empty())
        co_return fail(Code::recoveryFailed, Kind::InternalError, "The answer has no account");
    // Asked as the player of before, who waits for it.
    constexpr PlatformNetworkingOptions patience{.requestTimeout = std::chrono::seconds(3),
                                                 .exponentialBackoffMaxAttempts = 1};
    // Only TellRecovery uses the result, so a failure here doesn't stop the recovery. It has to
    // come before TakeOver, and being one more wait, it needs IsStill once more.
    const Result<Found> left = co_await FindProviders(own, patience);
    if (!IsStill(type, *user, own)) co_return fail(Code::recoveryFailed, Kind::InternalError, IsGone(type));
    Follow(found->providers);
    // The game begins anew as soon as this has ended. What it has stored is the former player's until then.
    accounts.TakeOver(found->account);
    TellRecovery({type, own, found->account.id}, left);
    recoveries.Add(1, {{"provider", NameOf(type)}});
    co_return Result<>();
}

Engine::Task<Result<>> LoginController::DisassociateAccountFromProvider(ProviderType type) {
    const PlatformIdentity& player = *platform.Identity();
    if (!accounts.Account()) {
        co_return Failed(Kind::InternalError,
                         "Player not authenticated, you must authenticate before disassociating an account "
                         "from a provider");
    }
    // A link alone isn't enough: the player must also be signed in with the provider here.
    if (!IsProviderEnabled(type) || !IsLogged(type)) {
        co_return Failed(Kind::InternalError,
                         std::string(ProviderTypes::NameOf(type)) + " not available for current platform.");
    }
    const Result<> answer =
        co_await service.Ask({.route = "PUT /providers/*/accounts",
                              .ids = {NameAtService(type)},
                              .body = ToJson(UnlinkRequest{player.TenantId(), player.accountId})});
    if (!answer) co_return Failed(Kind::InternalError, Engine::Describe(answer.error()));
    // Cleared only after the service has agreed. The player stays signed in with the provider, as
    // there is no Logout here.
    providers.at(type).isAssociated = false;
    co_return Result<>();
}

Engine::Task<Result<std::vector<ProviderType>>> LoginController::LoadAssociatedProviders() {
    if (!accounts.Account()) {
        co_return Failed(Kind::InternalError,
                         "Player not Authenticated with the authentication service yet, you must "
                         "authenticate before calling this method");
    }
    const Result<Found> answer = co_await FindProviders(platform.Identity()->accountId);
    if (!answer) {
        co_return Failed(Kind::InternalError,
                         "Failed to load associated providers. Error=" + ReasonOf(answer.error()));
    }
    // Loading has a side effect: it can sign the player out of a provider whose link has changed
    // or gone.
    Follow(answer->providers);
    // Gathered from the flags and not from the answer, so a provider listed twice appears once,
    // and names that match no known type drop out.
    std::vector<ProviderType> linked;
    for (const auto& [type, provider] : providers) {
        if (provider.isAssociated) linked.push_back(type);
    }
    co_return linked;
}

void LoginController::Follow(const std::vector<Provider>& linked) {
    for (auto& [type, provider] : providers) {
        bool isLinked = false, isSame = false;
        for (const auto& [name, user] : linked) {
            if (ProviderTypes::From(name) != type) continue;
            isLinked = true;
            // One match is enough when the provider is listed with several users.
            isSame |= provider.Player() && provider.Player()->id == user;
        }
        // isAssociated still holds the former state here, so it may only be overwritten
        // afterwards. Signed in as 9 while the list says 7: signed out. Gone from the list but
        // linked before: signed out. Never linked: the sign-in stays, so that it can still be
        // associated.
        if (!isSame && (isLinked || provider.isAssociated)) provider.Logout();
        provider.isAssociated = isLinked;
    }
}

// Returns the error instead of throwing it, for the caller to co_return. The code goes only to the
// counter; the caller sees the kind and the message.
Exception LoginController::Fail(Counter& failures, ProviderType type, int code, Kind kind,
                                const std::string& message, const std::string& otherAccount) {
    failures.Add(1, {{"provider", NameOf(type)}, {"error_code", std::to_string(code)}});
    return Failed(kind, message, otherAccount);
}

void LoginController::Tell(const AccountChange& change) const {
    auto* analytics = platform.Find<Analytics::IAnalytics>();
    // Analytics is optional, and without it the change goes unreported.
    if (!analytics) return;
    const auto textOf = [](bool is) { return is ? "true" : "false"; };
    // Rounds to the nearest second, and a half to the even one: 2.5 seconds become 2, and 3.5
    // become 4.
    const auto played =
        std::chrono::round<std::chrono::seconds>(platform.Get<PlatformIdentification>().SessionDuration());
    analytics->SendEvent("ChangeAccountId", {{"oldAccountId", change.before},
                                             {"newAccountId", change.now},
                                             {"associatedLoginProvider", NameOf(change.type)},
                                             {"sessionLengthInSeconds", std::to_string(played.count())},
                                             {"isNewAccountCreation", textOf(change.isNewAccount)},
                                             {"isEphemeralAccountIdDiscard", textOf(change.isDiscard)}});
}

void LoginController::TellRecovery(AccountChange change, const Result<Found>& left) const {
    if (left) {
        // A to B with no provider linked to A counts as a discard, since no sign-in leads back to
        // A. Recovering the same account, or leaving one that still has a link, doesn't.
        change.isDiscard = change.before != change.now && left->providers.empty();
        Tell(change);
    } else {
        // Without the former account's links the discard can't be told, so no event is sent rather
        // than one with a guess.
        platform.Get<PlatformLogger>().LogDebug(
            "[AccountManager] Could not send analytics event for account recovery. Error: {0}",
            Engine::Describe(left.error()));
    }
}

}  // namespace Vuderaz::Platform::Account
