#pragma once

#include "platform/configuration/ConfigurationSource.h"

namespace Vuderaz::Platform::Configuration {

// The copies that the game came with.
class BuiltInConfiguration : public ConfigurationProvider {
public:
    // Among the game's content, with a file for each scope.
    explicit BuiltInConfiguration(std::string folder) : folder(std::move(folder)) {}

    ConfigSource Source() const override { return ConfigSource::DezoJsonFiles; }
    Engine::Task<GetScopesResponse> GetScopes(std::vector<std::string> scopes,
                                              GetScopesArguments arguments) const override;

private:
    std::string folder;
};

}  // namespace Vuderaz::Platform::Configuration
