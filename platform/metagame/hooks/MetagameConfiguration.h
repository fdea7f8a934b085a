#pragma once

#include <filesystem>
#include <memory>
#include <optional>

#include "platform/configuration/ConfigurationSource.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/metagame/hooks/HookPool.h"

namespace Vuderaz::Platform {

class MetagameConnection;

// Configurations that the game server keeps. It sends only those that have changed since, and the files here
// hold the others. After each answer the hooks get all that are registered, each as its own type:
//
//     configuration.Register<Prices>("prices");
//     hooks->AddHook([](const std::optional<Prices>& prices) { ... });
class MetagameConfiguration : public Configuration::ConfigurationProvider {
public:
    MetagameConfiguration(MetagameConnection& connection, std::shared_ptr<const PlatformIdentity> player,
                          std::filesystem::path folder, std::shared_ptr<const HookPool> hooks,
                          PlatformLogger logger);

    // One that is registered already is read as the new type.
    template <class T>
    void Register(const std::string& name) {
        if (place.registered.Contains(name)) {
            place.logger.LogWarning(
                "There is already a configuration with the name {0}. It will be overwritten!", name);
        }
        place.registered.Set(name, [](const std::string& text) -> std::any {
            const Result<T> value = FromJson<T>(text);
            return value ? std::any(*value) : std::any();
        });
    }
    // Those that are registered.
    Engine::Task<Configuration::GetScopesResponse> GetConfigs() const;
    // The copy that is kept here, without asking the server. None where there is none, and an error where it
    // is something else.
    template <class T>
    Engine::Result<std::optional<T>> GetCachedConfig(const std::string& name) const {
        const std::optional<std::string> text = place.Read(name);
        if (!text) return std::optional<T>();
        Engine::Result<T> value = FromJson<T>(*text);
        if (!value) return value.error();
        return std::optional(std::move(value).value());
    }

    Configuration::ConfigSource Source() const override { return Configuration::ConfigSource::Metagame; }
    Engine::Task<Configuration::GetScopesResponse> GetScopes(
        std::vector<std::string> scopes, Configuration::GetScopesArguments arguments) const override;

private:
    // Goes along with a request, which may outlive the platform.
    struct Place {
        std::filesystem::path folder;
        std::shared_ptr<const HookPool> hooks;
        PlatformLogger logger;
        Engine::OrderedMap<std::string, std::function<std::any(const std::string& text)>> registered;

        // Names may lead into folders, "league/LeagueInfo", but none for those that lead out of this one.
        std::optional<std::filesystem::path> PathOf(const std::string& name) const;
        std::optional<std::string> Read(const std::string& name) const;
        void Write(const std::string& name, const std::string& text) const;
        void CallHooks() const;
    };

    MetagameConnection& connection;
    std::shared_ptr<const PlatformIdentity> player;
    Place place;
};

}  // namespace Vuderaz::Platform
