/*
 * Asks a web service for named configuration scopes and sorts the outcome into scopes found and
 * errors. GetScopes checks the network, builds the query from the player, game and device, and
 * waits for the answer. Judge turns a failed request into one of two kinds of exception, and
 * Explain turns that into the error's text and code. Failures are handed back inside the response,
 * so a caller has to look at both lists.
 */
#include "platform/configuration/RemoteConfigurationProvider.h"

#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/configuration/ConfigurationApiError.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/networking/ConnectionManager.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform::Configuration {
namespace {

// Optional, so that a missing member is told apart from an empty map: the first gives a single
// RemoteBadResponse, the second a ScopeNotFoundOnRemote for each scope asked for.
struct ConfigurationsAnswer {
    std::optional<Engine::OrderedMap<std::string, Engine::Json>> configurations;
    static auto Fields() { return Engine::Members<&ConfigurationsAnswer::configurations>(); }
};

// An error that came with a body is read as the service's own; without a body just the status and
// message remain. Explain relies on this split to tell a refused request from an unreachable
// network.
Exception Judge(const PlatformAnswer& answer) {
    if (!answer.error) return nullptr;
    if (!answer.rawData.empty()) return ConfigurationApiException::From(answer);
    return Engine::MakeError<ServiceError>(answer.statusCode, answer.error->message);
}

// The two kinds that Judge makes are recognised first; whatever else arrives here is reported as
// an answer that couldn't be read.
ErrorMetadata Explain(const Exception& error) {
    const std::string prefix = PrefixOf(ConfigSource::Remote), text = Engine::Describe(error);
    if (Engine::ErrorAs<ConfigurationApiException>(error))
        return {prefix + "Request Failed. Exception: " + text, "RemoteRequestFailed"};
    if (Engine::ErrorAs<ServiceError>(error)) {
        return {
            prefix +
                "Request Failed. Exception: No RawData available, probably internet isn't reachable: " + text,
            "InternetNotReachable"};
    }
    return {prefix + "Deserialization Failed: " + text, "DeserializationFailedOnRemote"};
}

}  // namespace

RemoteConfigurationProvider::RemoteConfigurationProvider(IPlatformNetworking& networking,
                                                         const PlatformIdentification& identification,
                                                         const IPlatformDeviceInfo& device,
                                                         PlatformLogger logger)
    : service(networking, PlatformServiceHosts::ConfigurationHost, Judge),
      identification(identification),
      device(device),
      logger(std::move(logger)) {}

TextMap RemoteConfigurationProvider::Query(const std::vector<std::string>& scopes,
                                           const TextMap& appFilters) const {
    const PlatformIdentity& game = identification.Game();
    TextMap query{{"project", game.gameTokenId},
                  {"environment", std::string(ToLowercaseString(game.environment))},
                  {"tenantId", game.TenantId()},
                  {"playerId", identification.Player().AccountId()},
                  {"deviceModel", device.Model()},
                  {"region", device.Region().countryCode},
                  {"deviceLanguage", device.Region().languageCode},
                  {"gameVersion", game.gameVersion},
                  {"osVersion", device.System().version},
                  {"buildNumber", game.gameBuildNumber},
                  {"sessionCount", std::to_string(identification.SessionCount())},
                  {"activateDateTimestamp",
                   std::to_string(identification.FirstInstall().GameInstallDate().UnixSeconds())},
                  {"fiu", identification.DeviceId()},
                  {"platformType", "PLATFORM_TYPE_DEVICE"},
                  {"platform", "android"}};
    // Set after the usual entries, so a filter named "region" takes the place of the device's own.
    // The scopes are set last of all and so can't be replaced by a filter.
    for (const auto& [key, value] : appFilters) query.Set(key, value);
    std::string names;
    // The separator is put in front once there is text already: the scopes "shop" and "events"
    // become "shop, events".
    for (const std::string& scope : scopes) names += (names.empty() ? "" : ", ") + scope;
    query.Set("configurationScopes", names);
    return query;
}

// The arguments are taken by value because the coroutine still reads the scopes after its wait,
// when a caller's own list may be gone.
Engine::Task<GetScopesResponse> RemoteConfigurationProvider::GetScopes(std::vector<std::string> scopes,
                                                                       GetScopesArguments arguments) const {
    // Copied before the wait, so that the code after it uses none of the provider's members.
    const auto log = logger;
    const std::string prefix = PrefixOf(ConfigSource::Remote), source = "Remote";
    GetScopesResponse response;
    const auto fail = [&](ErrorMetadata error) {
        // An error without a scope gets its name when there can be no doubt: asked for "shop"
        // alone, it is filed under "shop"; asked for two scopes, it stays unspecified.
        if (error.scopeName == "UnspecifiedScope" && scopes.size() == 1) error.scopeName = scopes.front();
        error.configProvider = source;
        response.errors.push_back(std::move(error));
    };
    if (!ConnectionManager::IsNetworkReachable()) {
        response.errors.push_back(
            {prefix + "Internet not reachable", "InternetNotReachable", "UnspecifiedScope", source});
        co_return response;
    }
    const Result<ConfigurationsAnswer> answer = co_await service.Ask<ConfigurationsAnswer>(
        {.route = "GET /v1/configurations", .query = Query(scopes, arguments.appFilters)});
    if (!answer) {
        fail(Explain(answer.error()));
        co_return response;
    }
    if (!answer->configurations) {
        fail({prefix + "No Configurations were found on getConfigurations response.", "RemoteBadResponse"});
        co_return response;
    }
    // One answer may fill both lists: if "shop" is an object and "events" is missing or a plain
    // number, the first is returned and the second becomes an error. The document is copied into
    // shared ownership, as the answer itself ends with this coroutine.
    for (const std::string& scope : scopes) {
        const Engine::Json* found = answer->configurations->Find(scope);
        if (found && found->is_object()) {
            log.LogInfo(prefix + "Got scope '" + scope + "' from remote");
            response.scopes.push_back(
                {scope, std::make_shared<Engine::Json>(*found), ConfigSource::Remote, SecondsNow()});
        } else {
            fail({prefix + "Scope not found on getConfigurations response: '" + scope + "'",
                  "ScopeNotFoundOnRemote", scope});
        }
    }
    co_return response;
}

}  // namespace Vuderaz::Platform::Configuration
