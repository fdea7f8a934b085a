#include "platform/accounts/providers/LoginController.h"

#include <algorithm>

#include "platform/accounts/PlatformAccountManager.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/core/telemetry/PlatformTelemetry.h"

namespace Vuderaz::Platform::Account {
namespace {

using Kind = AccountLinkError::Kind;

struct LinkRequest {
    std::string tenantId, providerUserId, providerUserToken, accountId;

    static auto Fields() {
        using Own = LinkRequest;
        return Engine::Members<&Own::tenantId, &Own::providerUserId, &Own::providerUserToken,
                               &Own::accountId>();
    }
};

std::string NameOf(ProviderType type) { return std::string(ProviderTypes::ToCanonicalString(type)); }

Exception Failed(Kind kind, const std::string& message) {
    return Engine::MakeError<AccountLinkError>(kind, message);
}

bool IsNotFound(const Exception& exception) {
    const auto* error = Engine::ErrorAs<ServiceError>(exception);
    return error && error->code == 404;
}

}  // namespace

LoginController::LoginController(VuderazPlatform& platform)
    : local{{ProviderType::GooglePlayGames, {}}, {ProviderType::Facebook, {}}},
      platform(platform),
      accounts(platform.Get<PlatformAccountManager>()),
      service(platform.Get<IPlatformNetworking>(), PlatformServiceHosts::AuthenticationHost) {
    for (const ProviderType type : ProviderTypes::All) {
        const std::string name = type == ProviderType::Dummy ? "dummy" : NameOf(type);
        providers.emplace(type, LoginProvider(platform.File("platform_" + name + "_provider.json"),
                                              [this, type] { return SignIn(type); }));
    }
}

Engine::Task<LoginProvider::Answer> LoginController::SignIn(ProviderType type) const {
    if (type != ProviderType::Dummy) return local.at(type)();
    return [](auto ask) -> Engine::Task<LoginProvider::Answer> {
        if (!ask) co_return Engine::MakeError("Login not available for the current platform");
        const Engine::Task<std::optional<std::string>> asking = ask();
        const std::optional<std::string> address = co_await asking;
        if (!address) co_return Engine::MakeError("Canceled");
        co_return PlayerInfoFromProvider{*address, std::string(LocalSignIn::token)};
    }(askForEmail);
}

Engine::Task<Result<LoginController::Found>> LoginController::FindAccount(ProviderType type) const {
    const PlayerInfoFromProvider& user = *providers.at(type).Player();
    return service.Ask<Found>({.route = "GET /providers/*/accounts",
                               .ids = {NameOf(type)},
                               .query = {{"tenantId", platform.Identity()->TenantId()},
                                         {"providerUserId", user.id},
                                         {"providerUserToken", user.token}}});
}

Engine::Task<Result<LoginController::Found>> LoginController::Link(ProviderType type) const {
    const PlayerInfoFromProvider& user = *providers.at(type).Player();
    const PlatformIdentity& player = *platform.Identity();
    return service.Ask<Found>(
        {.route = "POST /providers/*/accounts",
         .ids = {NameOf(type)},
         .body = ToJson(LinkRequest{player.TenantId(), user.id, user.token, player.accountId})});
}

Engine::Task<Result<>> LoginController::AssociateAccountWithProvider(ProviderType type) {
    const std::string own = platform.Identity()->accountId;
    const auto signingIn = providers.at(type).Login();
    const LoginProvider::Answer user = co_await signingIn;
    if (!user) co_return Failed(Kind::LoginWithProviderFailed, Engine::Describe(user.error()));

    const auto looking = FindAccount(type);
    const Result<Found> known = co_await looking;
    if (known && known->account.id != own) {
        Count("provider_association_failures", type);
        co_return Failed(Kind::ProviderAlreadyAssociatedWithAnotherAccount,
                         "This provider already has an account associated with it. Call "
                         "RecoverAccountFromProvider or log out from the provider");
    }
    if (!known) {
        if (!IsNotFound(known.error()))
            co_return Failed(Kind::InternalError, Engine::Describe(known.error()));
        const auto linking = Link(type);
        const Result<Found> linked = co_await linking;
        if (!linked) co_return Failed(Kind::InternalError, Engine::Describe(linked.error()));
        TellChange(type, own, own, linked->providers.size() == 1);
    }
    providers.at(type).isAssociated = true;
    Count("associated_providers", type);
    co_return Result<>();
}

Engine::Task<Result<>> LoginController::RecoverAccountFromProvider(ProviderType type) {
    const auto signingIn = providers.at(type).Login();
    const LoginProvider::Answer user = co_await signingIn;
    if (!user) co_return Failed(Kind::LoginWithProviderFailed, Engine::Describe(user.error()));

    const auto looking = FindAccount(type);
    const Result<Found> found = co_await looking;
    // An answer without an account must not replace the one that the player has.
    if (!found || found->account.id.empty() || found->account.securityToken.empty()) {
        Count("account_recovery_failures", type);
        const bool isNone = !found && IsNotFound(found.error());
        co_return Failed(isNone ? Kind::NoAccountFound : Kind::InternalError,
                         found ? "The answer has no account" : Engine::Describe(found.error()));
    }
    Follow(found->providers);
    TellChange(type, platform.Identity()->accountId, found->account.id, false);
    accounts.TakeOver(found->account);
    Count("accounts_recovered", type);
    co_return Result<>();
}

Engine::Task<Result<>> LoginController::DisassociateAccountFromProvider(ProviderType type) {
    const PlatformIdentity& player = *platform.Identity();
    const auto asking =
        service.Ask({.route = "PUT /providers/*/accounts",
                     .ids = {NameOf(type)},
                     .body = ToJson(LinkRequest{player.TenantId(), "", "", player.accountId})});
    const Result<> answer = co_await asking;
    if (!answer) co_return Failed(Kind::InternalError, Engine::Describe(answer.error()));
    providers.at(type).isAssociated = false;
    co_return Result<>();
}

Engine::Task<Result<std::vector<ProviderType>>> LoginController::LoadAssociatedProviders() {
    const PlatformIdentity& player = *platform.Identity();
    const auto asking = service.Ask<Found>({.route = "GET /accounts/*/providers",
                                            .ids = {player.accountId},
                                            .query = {{"tenantId", player.TenantId()}}});
    const Result<Found> answer = co_await asking;
    if (!answer) co_return Failed(Kind::InternalError, Engine::Describe(answer.error()));
    Follow(answer->providers);
    std::vector<ProviderType> linked;
    for (const auto& [type, provider] : providers) {
        if (provider.isAssociated) linked.push_back(type);
    }
    co_return linked;
}

void LoginController::Follow(const std::vector<Provider>& linked) {
    for (auto& [type, provider] : providers) {
        const auto place = std::ranges::find(linked, NameOf(type), &Provider::providerName);
        const bool isLinked = place != linked.end();
        const bool isSame = isLinked && provider.Player() && provider.Player()->id == place->providerUserId;
        if (!isSame && (isLinked || provider.isAssociated)) provider.Logout();
        provider.isAssociated = isLinked;
    }
}

void LoginController::Count(const std::string& what, ProviderType type) const {
    platform.Get<PlatformTelemetry>()
        .Metrics()
        .CreateCounter("vuderaz.platform.sdk.account_manager." + what)
        .Add(1, {{"provider", NameOf(type)}});
}

void LoginController::TellChange(ProviderType type, const std::string& before, const std::string& now,
                                 bool isNew) const {
    auto* analytics = platform.Find<Analytics::IAnalytics>();
    if (!analytics) return;
    analytics->SendEvent("ChangeAccountId", {{"oldAccountId", before},
                                             {"newAccountId", now},
                                             {"associatedLoginProvider", NameOf(type)},
                                             {"isNewAccountCreation", isNew ? "true" : "false"}});
}

}  // namespace Vuderaz::Platform::Account
