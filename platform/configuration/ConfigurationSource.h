#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/async/Task.h"
#include "platform/configuration/ListedNames.h"
#include "platform/core/JsonText.h"
#include "platform/core/Results.h"

namespace Vuderaz::Platform::Configuration {

enum class ConfigSource { Remote, DiskCache, DezoJsonFiles, Metagame };

// One of the game's configurations by name: a JSON object that the game's makers can change at any time.
struct ConfigScope {
    std::string scopeName;
    // Shared by all who hold it, and so never changed.
    std::shared_ptr<const Engine::Json> rawScope;
    ConfigSource configSource = ConfigSource::Remote;
    std::int64_t createdAt = 0;  // seconds since 1970

    // Absent where the configuration says something else than the record expects.
    template <class T>
    Engine::Result<T> Parse() const {
        Engine::Json named = *rawScope;
        ListedNames::Give(named, std::type_identity<T>());
        return FromJson<T>(named.dump());
    }
};

// Why a source had no scope to give. Metrics count them by type.
struct ErrorMetadata {
    std::string message, errorType;
    std::string scopeName = "UnspecifiedScope";
    std::string configProvider = "UnspecifiedProvider";
};

struct GetScopesResponse {
    std::vector<ConfigScope> scopes;
    std::vector<ErrorMetadata> errors;
};

struct GetScopesArguments {
    // Above 0, it stands in the place of the options' own.
    float timeoutInSeconds = 0;
    // What else the service should pick the configuration by.
    TextMap appFilters{};
    bool saveInDiskDisabled = false;
};

// A place that configurations come from. It may lack all that it is asked for, and says why, but never
// throws.
class ConfigurationProvider {
public:
    virtual ~ConfigurationProvider() = default;

    virtual ConfigSource Source() const = 0;
    virtual Engine::Task<GetScopesResponse> GetScopes(std::vector<std::string> scopes,
                                                      GetScopesArguments arguments) const = 0;
};

// What all that a source says begins with: "[Configuration][Source=Remote] ".
std::string PrefixOf(ConfigSource source);
// Names become names of files.
bool IsScopeName(std::string_view name);
std::int64_t SecondsNow();

}  // namespace Vuderaz::Platform::Configuration
