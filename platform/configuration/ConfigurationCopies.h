#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/async/Task.h"
#include "platform/core/Results.h"
#include "platform/core/networking/IPlatformNetworking.h"

namespace Vuderaz::Platform::Configuration {

enum class ScopesFilter { All, Allowlist, Denylist };
// In letters of any size. What is none of them lets all pass.
ScopesFilter ToScopeFilter(std::string_view name);

// The game may come with copies of its configurations, for players without a connection. Which of them those
// are says "configuration/ConfigurationManagerSettings".
struct ConfigurationManagerSettings {
    std::vector<std::string> selectedEnvironments{"development", "staging", "production"};
    std::string selectedScopesFilter = "All";
    std::vector<std::string> allowListScopes, denyListScopes;
    // Whether players get them at all, whatever the game's code says.
    std::optional<bool> enableLocalFallbackConfigs = {};
    // What comes after "Resources" counts.
    std::string configsFolderPath = "VuderazPlatformSDK/Resources/Configuration/FallbackConfigs";

    static auto Fields() {
        using Own = ConfigurationManagerSettings;
        return Engine::Members<&Own::selectedEnvironments, &Own::selectedScopesFilter, &Own::allowListScopes,
                               &Own::denyListScopes, &Own::enableLocalFallbackConfigs,
                               &Own::configsFolderPath>();
    }
    static ConfigurationManagerSettings Load();

    // Where the copies lie among the game's content, with a folder for each environment. Throws for a path
    // that doesn't say it.
    std::string Folder() const;
    bool Wants(const std::string& scope) const;
};

// Fetches them from the service, for whoever builds the game. Tells the files that it has written below the
// folder: "Configuration/FallbackConfigs/production/client-config.json".
Engine::Task<Result<std::vector<std::string>>> CopyConfigurations(IPlatformNetworking& networking,
                                                                  ConfigurationManagerSettings settings,
                                                                  std::filesystem::path content);

}  // namespace Vuderaz::Platform::Configuration
