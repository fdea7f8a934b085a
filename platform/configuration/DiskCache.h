#pragma once

#include <filesystem>

#include "engine/core/Crypto.h"
#include "platform/configuration/ConfigurationSource.h"
#include "platform/core/PlatformThreading.h"
#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform::Configuration {

// Keeps what the configuration service sent for this player, a file a scope, for when it can't be reached.
// What another version of the game left is of no use and goes.
class DiskCache : public ConfigurationProvider {
public:
    DiskCache(std::filesystem::path folder, std::string gameVersion, Engine::AesKey key,
              const PlatformThreading& threading, PlatformLogger logger);

    ConfigSource Source() const override { return ConfigSource::DiskCache; }
    Engine::Task<GetScopesResponse> GetScopes(std::vector<std::string> scopes,
                                              GetScopesArguments arguments) const override;

    Engine::Task<> SaveScopes(std::vector<ConfigScope> scopes) const;
    Engine::Task<> DeleteAll() const;

private:
    // Goes along with work on other threads, which may outlive the platform.
    struct Place {
        std::filesystem::path folder;
        std::string gameVersion;
        Engine::AesKey key;
        PlatformLogger logger;

        void Read(const std::string& scope, GetScopesResponse& response) const;
        void Write(const ConfigScope& scope) const;
    };

    Place place;
    const PlatformThreading& threading;
};

}  // namespace Vuderaz::Platform::Configuration
