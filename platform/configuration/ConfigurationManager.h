#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "platform/configuration/ConfigurationOptions.h"
#include "platform/configuration/DiskCache.h"

namespace Vuderaz::Platform {

class Counter;
class PlatformMetrics;

namespace Configuration {

// The game's configurations, from the first source that has them: the service, what it sent some other time,
// or what the game came with.
class ConfigurationManager {
public:
    using Providers = std::vector<std::unique_ptr<ConfigurationProvider>>;

    // What the service sends is kept in the cache, which is one of the providers.
    ConfigurationManager(ConfigurationOptions options, Providers providers, const DiskCache& cache,
                         PlatformMetrics& metrics, PlatformLogger logger);
    // Fetches the default scope, unless the game will do so itself.
    void Begin();
    // Whoever still waits is cancelled.
    void Dispose() { end.Cancel(); }

    // Those that were found, at least one.
    using Scopes = Engine::OrderedMap<std::string, ConfigScope>;
    Engine::Task<Result<Scopes>> FetchScopes(std::vector<std::string> scopes,
                                             GetScopesArguments arguments = {});
    Engine::Task<Result<Scopes>> FetchScopes(std::vector<std::string> scopes, ConfigSource source,
                                             GetScopesArguments arguments = {});

    // Asks the service alone. What it sends can be had from `Get` afterwards, until the game ends. The
    // options' own scope when none is named.
    Engine::Task<Result<Scopes>> FetchFromRemote(std::vector<std::string> scopes = {},
                                                 TextMap appFilters = {});
    template <class T>
    T Get(const std::string& scope = {}, T otherwise = {}) const {
        const ConfigScope* known = fetched.Find(scope.empty() ? options.defaultScope : scope);
        if (!known) return otherwise;
        const Result<T> parsed = known->Parse<T>();
        if (parsed) return *parsed;
        logger.LogError(
            "Failed to deserialize cached configuration of scope '{0}'. Returning default config. "
            "Exception:\n{1}",
            known->scopeName, Engine::Describe(parsed.error()));
        return otherwise;
    }

    Engine::Task<> CleanDiskCache() const { return cache.DeleteAll(); }

private:
    Engine::Task<GetScopesResponse> Ask(const ConfigurationProvider& provider,
                                        std::vector<std::string> scopes, GetScopesArguments arguments);
    Result<Scopes> Process(GetScopesResponse response, std::size_t wanted, bool isRemoteIncluded,
                           bool isSaved);
    Engine::Task<> FetchFirst();

    ConfigurationOptions options;
    Providers providers;
    const DiskCache& cache;
    PlatformLogger logger;
    Counter &successes, &errors, &fallbacks, &failures;
    Scopes fetched;
    Engine::CancellationSource end;
};

}  // namespace Configuration
}  // namespace Vuderaz::Platform
