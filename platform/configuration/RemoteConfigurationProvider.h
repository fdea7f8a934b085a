/*
 * Declares the source of configuration scopes that asks a web service over the network. Callers
 * use GetScopes, which builds its request with Query and sends it through the service client.
 */
#pragma once

#include "platform/configuration/ConfigurationSource.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform {

class IPlatformDeviceInfo;
class PlatformIdentification;

namespace Configuration {

// The configuration service, which picks what fits this player, game and device.
class RemoteConfigurationProvider : public ConfigurationProvider {
public:
    // The identification and the device are kept as references, so both have to outlive the
    // provider; the logger is held by value.
    RemoteConfigurationProvider(IPlatformNetworking& networking, const PlatformIdentification& identification,
                                const IPlatformDeviceInfo& device, PlatformLogger logger);

    ConfigSource Source() const override { return ConfigSource::Remote; }
    Engine::Task<GetScopesResponse> GetScopes(std::vector<std::string> scopes,
                                              GetScopesArguments arguments) const override;

private:
    // Reads the player and device anew for each request, so a change of account shows in the next
    // one.
    TextMap Query(const std::vector<std::string>& scopes, const TextMap& appFilters) const;

    ServiceClient service;
    const PlatformIdentification& identification;
    const IPlatformDeviceInfo& device;
    PlatformLogger logger;
};

}  // namespace Configuration
}  // namespace Vuderaz::Platform
