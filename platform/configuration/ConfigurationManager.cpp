/*
 * Sets up the game's configuration sources and fetches scopes from them. AddConfiguration lines up
 * the providers: the service, the disk cache and, where enabled, the game's own copies.
 * FetchScopes puts its questions to them through Ask, and Process turns the answers into counters,
 * cached files and a result. FetchFromRemote asks the service alone and fills `fetched`, which Get
 * reads, so Get has only its default to give until such a fetch succeeds. Begin starts the first
 * one unless the options forbid it.
 */
#include "platform/configuration/ConfigurationManager.h"

#include <algorithm>
#include <set>

#include "engine/async/Timeout.h"
#include "engine/core/EnumNames.h"
#include "engine/storage/Files.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/configuration/BuiltInConfiguration.h"
#include "platform/configuration/ConfigurationCopies.h"
#include "platform/configuration/RemoteConfigurationProvider.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/telemetry/PlatformTelemetry.h"

namespace Vuderaz::Platform {
namespace {

using namespace Configuration;

// Both texts are tested before they are used, so a key of the wrong size stops the setup rather
// than each later read of the cache. In Base64, 32 bytes take 44 characters and 16 bytes take 24.
Engine::AesKey KeyOf(const ConfigurationOptions& options) {
    const auto key = Engine::FromBase64(options.cacheKey), start = Engine::FromBase64(options.cacheKeyStart);
    if (!key || key->size() != 32 || !start || start->size() != 16)
        throw std::invalid_argument("The key of the configurations' cache has 32 bytes, and its start 16");
    return {*key, *start};
}

// A player who has no account yet has a folder all the same, which holds nobody else's.
std::filesystem::path CacheFolder(const PlatformIdentification& identification) {
    const std::string& player = identification.Player().AccountId();
    const std::string environment(ToLowercaseString(identification.Game().environment));
    // An account id that is empty or has a slash in it can't name a folder and leads to one like
    // "configuration-data/production/nobody". The folder is settled once, when the configuration
    // is added to the platform.
    return Engine::Files::Current().PathOf("configuration-data/" + environment + '/' +
                                           (IsScopeName(player) ? player : "nobody"));
}

void AddConfiguration(VuderazPlatform& platform, const ConfigurationOptions& options) {
    const auto& identification = platform.Get<PlatformIdentification>();
    const auto& logger = platform.Get<PlatformLogger>();
    // The order in this list is the order in which FetchScopes asks, so a source added earlier is
    // preferred to a later one.
    ConfigurationManager::Providers providers;
    providers.push_back(std::make_unique<RemoteConfigurationProvider>(
        platform.Get<IPlatformNetworking>(), identification, platform.Get<IPlatformDeviceInfo>(), logger));
    auto cache = std::make_unique<DiskCache>(CacheFolder(identification), identification.Game().gameVersion,
                                             KeyOf(options), platform.Get<PlatformThreading>(), logger);
    // The manager uses the cache twice, as a provider to read from and directly for saving and
    // cleaning. Moving the pointer leaves the object where it is, so this reference holds for as
    // long as the manager owns the providers.
    const DiskCache& ownCache = *cache;
    providers.push_back(std::move(cache));
    const ConfigurationManagerSettings copies = ConfigurationManagerSettings::Load();
    const std::string folder =
        copies.Folder() + '/' + std::string(ToLowercaseString(identification.Game().environment));
    if (copies.enableLocalFallbackConfigs.value_or(options.enableLocalFallbackConfigs))
        providers.push_back(std::make_unique<BuiltInConfiguration>(folder));
    platform.Add<ConfigurationManager>(options, std::move(providers), ownCache,
                                       platform.Get<PlatformTelemetry>().Metrics(), logger);
    platform.Report(PlatformService::Configuration);
}

}  // namespace

VuderazPlatformBuilder& VuderazPlatformBuilder::WithConfiguration(ConfigurationOptions wanted) {
    // The lambda holds options of its own, so it doesn't depend on how long the caller's live.
    return With(ServicePlace::Configuration, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        AddConfiguration(platform, wanted);
    });
}

namespace Configuration {
namespace {

using Engine::Task;

// "success" becomes "vuderaz.platform.sdk.configuration.manager.success". The four counters differ
// only in this last part and their description.
Counter& CountOf(PlatformMetrics& metrics, const std::string& what, const std::string& description) {
    return metrics.CreateCounter("vuderaz.platform.sdk.configuration.manager." + what,
                                 "Configuration Manager SDK Counter: " + description);
}

// Each on a line of its own: [FileNotFound:'...']
std::string TextOf(const std::vector<ErrorMetadata>& errors) {
    std::string text;
    for (const ErrorMetadata& error : errors)
        text += (text.empty() ? "[" : "\n[") + error.errorType + ":'" + error.message + "']";
    return text;
}

}  // namespace

ConfigurationManager::ConfigurationManager(ConfigurationOptions wanted, Providers providers,
                                           const DiskCache& cache, PlatformMetrics& metrics,
                                           PlatformLogger logger)
    : options(std::move(wanted)),
      providers(std::move(providers)),
      cache(cache),
      logger(std::move(logger)),
      successes(CountOf(metrics, "success", "fetch scopes successfully")),
      errors(CountOf(metrics, "error", "fetch scopes unsuccessfully")),
      fallbacks(
          CountOf(metrics, "fallback", "fetch scopes successfully using a fallback configuration provider")),
      failures(CountOf(metrics, "failure", "internal errors by type")) {
    // FetchFromRemote and Get fall back on this name when they are given none, so it must not be
    // empty. A fresh set of options supplies "client-config".
    if (options.defaultScope.empty()) options.defaultScope = ConfigurationOptions().defaultScope;
}

void ConfigurationManager::Begin() {
    if (!options.disableFetchOnInit) {
        // The task isn't waited for here. Its outcome reaches the game through `initialized`.
        FetchFirst();
    } else if (options.initialized) {
        // Success is reported at once although nothing was fetched, so a game that waits for this
        // call can go on and fetch for itself.
        options.initialized({});
    }
}

Task<> ConfigurationManager::FetchFirst() {
    const Result<Scopes> first = co_await FetchFromRemote();
    // When Dispose cancels the fetch, Ask throws, this line is never reached and `initialized`
    // isn't called.
    if (options.initialized) options.initialized(first ? Result<>() : Result<>(first.error()));
}

Task<Result<ConfigurationManager::Scopes>> ConfigurationManager::FetchScopes(std::vector<std::string> scopes,
                                                                             GetScopesArguments arguments) {
    if (scopes.empty()) {
        const std::string problem = "[ConfigurationManager] Scopes Cannot be null or empty";
        logger.LogError(problem);
        co_return Engine::MakeError(TextOf({{problem, "InvalidScopeArgument"}}));
    }
    // Counted now, because names are erased from the list below as they are found, and Process
    // compares against the full number.
    const std::size_t wanted = scopes.size();
    GetScopesResponse all;
    // Each provider is asked only for what the ones before it lacked. Of "a" and "b", if the
    // service gives "a", the disk cache is asked for "b" alone, and if it has that, the loop ends
    // before the game's own copies. Errors are collected even when a later provider makes up for
    // them, since Process counts them.
    for (const auto& provider : providers) {
        const GetScopesResponse response = co_await Ask(*provider, scopes, arguments);
        for (const ConfigScope& scope : response.scopes) std::erase(scopes, scope.scopeName);
        std::ranges::copy(response.scopes, std::back_inserter(all.scopes));
        std::ranges::copy(response.errors, std::back_inserter(all.errors));
        if (scopes.empty()) break;
    }
    co_return Process(std::move(all), wanted, true, !arguments.saveInDiskDisabled);
}

Task<Result<ConfigurationManager::Scopes>> ConfigurationManager::FetchScopes(std::vector<std::string> scopes,
                                                                             ConfigSource source,
                                                                             GetScopesArguments arguments) {
    // Here one source is asked and no other takes its place. A source that wasn't set up, such as
    // copies that aren't enabled, ends in an error.
    const auto provider =
        std::ranges::find_if(providers, [&](const auto& one) { return one->Source() == source; });
    const std::string name(Engine::NameOf(source));
    if (provider == providers.end()) {
        logger.WithField("config_source", name).LogError("[ConfigurationManager] Provider not found");
        co_return Engine::MakeError(
            TextOf({{"[ConfigurationManager] Provider " + name + " not found", "ProviderNotFound"}}));
    }
    const std::size_t wanted = scopes.size();
    GetScopesResponse response = co_await Ask(**provider, std::move(scopes), arguments);
    // Only a question to the service may move the success and error counters, so reading another
    // source by choice doesn't count as a fallback.
    co_return Process(std::move(response), wanted, source == ConfigSource::Remote,
                      !arguments.saveInDiskDisabled);
}

Task<Result<ConfigurationManager::Scopes>> ConfigurationManager::FetchFromRemote(
    std::vector<std::string> scopes, TextMap appFilters) {
    // A list that holds a single empty name is treated like no list at all.
    if (scopes.empty() || scopes == std::vector<std::string>{""}) scopes = {options.defaultScope};
    // Scopes fetched this way are kept in memory only. The disk cache is written by FetchScopes
    // when its arguments allow it.
    GetScopesArguments arguments{.appFilters = std::move(appFilters), .saveInDiskDisabled = true};
    const Task<Result<Scopes>> fetching =
        FetchScopes(std::move(scopes), ConfigSource::Remote, std::move(arguments));
    Result<Scopes> found = co_await fetching;
    if (found) {
        // A failed fetch doesn't touch `fetched`, so Get goes on answering with what an earlier
        // one brought.
        for (const auto& [name, scope] : *found) fetched.Set(name, scope);
    } else {
        logger.LogWarning(Engine::Describe(found.error()));
    }
    co_return found;
}

// Only the service may take so long that the game goes on without it.
Task<GetScopesResponse> ConfigurationManager::Ask(const ConfigurationProvider& provider,
                                                  std::vector<std::string> scopes,
                                                  GetScopesArguments arguments) {
    const std::string source(Engine::NameOf(provider.Source()));
    // The FetchScopes that takes a source doesn't test its list, so an empty one is caught here
    // and the provider isn't asked.
    if (scopes.empty()) {
        co_return GetScopesResponse{{},
                                    {{PrefixOf(provider.Source()) + "Scopes Cannot be null or empty",
                                      "InvalidScopeArgument", "UnspecifiedScope", source}}};
    }
    const float seconds =
        arguments.timeoutInSeconds > 0 ? arguments.timeoutInSeconds : options.defaultTimeoutInSeconds;
    // No game runs for longer, and a larger number of milliseconds would be none.
    constexpr float longest = 1'000'000;
    const bool isRemote = provider.Source() == ConfigSource::Remote;
    // 3 seconds become 3000 milliseconds. The longest allowed, 1,000,000 seconds, becomes
    // 1,000,000,000, which still fits an int with its limit of 2,147,483,647.
    const int timeout =
        isRemote ? static_cast<int>(std::lround(std::min(seconds, longest) * 1000)) : Engine::noTimeout;
    // A token of this call's own, taken before the wait, lets the checks afterwards do without the
    // manager's members.
    const Engine::Cancellation ended = end.Token();
    GetScopesResponse response;
    try {
        const Task<GetScopesResponse> asking =
            Engine::WithTimeout(provider.GetScopes(std::move(scopes), std::move(arguments)), timeout);
        response = co_await asking;
    } catch (const Engine::OperationCancelled&) {
        // A timeout and Dispose arrive as the same exception, so this check has to come first.
        // After Dispose it throws again and ends the whole fetch. Otherwise time ran out, which
        // becomes an ordinary error, and FetchScopes can go on to the next provider.
        ended.ThrowIfRequested();
        response.errors.push_back(
            {"Timeout Exception on 'GetScopesFrom'.", "TimeoutException", "UnspecifiedScope", source});
    }
    // A provider may still answer after Dispose. Its answer is dropped here, before anything is
    // counted, saved or put in `fetched`.
    ended.ThrowIfRequested();
    co_return response;
}

Result<ConfigurationManager::Scopes> ConfigurationManager::Process(GetScopesResponse response,
                                                                   std::size_t wanted, bool isRemoteIncluded,
                                                                   bool isSaved) {
    std::vector<ConfigScope> fromService;
    // A set, so a source that filled in for several scopes counts as one fallback for this fetch.
    std::set<ConfigSource> others;
    for (const ConfigScope& scope : response.scopes) {
        if (scope.configSource == ConfigSource::Remote) {
            fromService.push_back(scope);
        } else {
            others.insert(scope.configSource);
        }
    }
    // Success means that the service itself gave every scope. If two were wanted and the service
    // gave one and the disk cache the other, `errors` goes up by one and so does `fallbacks` for
    // the cache, though the caller gets both scopes.
    if (isRemoteIncluded && fromService.size() == wanted) {
        successes.Add(1);
    } else if (isRemoteIncluded) {
        errors.Add(1);
        for (const ConfigSource source : others) fallbacks.Add(1, {{"provider", Engine::NameOf(source)}});
    }
    for (const ErrorMetadata& error : response.errors) {
        failures.Add(1, {{"error_type", error.errorType},
                         {"scope", error.scopeName},
                         {"provider", error.configProvider}});
    }
    // Scopes from other sources are left out, so the cache isn't filled with its own contents or
    // the game's copies. The writing isn't waited for, and its failures don't change the result.
    if (isSaved && !fromService.empty()) cache.SaveScopes(fromService);
    // One scope is enough for a result. The caller then has to look for missing names itself, as
    // the errors show only in the counters.
    if (response.scopes.empty()) return Engine::MakeError(TextOf(response.errors));
    Scopes scopes;
    for (const ConfigScope& scope : response.scopes) scopes.Set(scope.scopeName, scope);
    return scopes;
}

}  // namespace Configuration
}  // namespace Vuderaz::Platform
