#pragma once

#include <functional>
#include <string>

#include "engine/data/Members.h"
#include "platform/core/TextMap.h"
#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

class PlatformIdentification;

namespace Analytics {
class IAnalytics;
}

// A link of an advertisement by which the player came.
struct SingularLinkParams {
    std::string deepLink;
    // What whoever made the link wants the game to know.
    std::string passthrough;
    // The player had to install the game first.
    bool isDeferred = false;
    TextMap urlParameters;

    static auto Fields() {
        using Own = SingularLinkParams;
        return Engine::Members<Engine::As("deeplink", &Own::deepLink), &Own::passthrough,
                               Engine::As("is_deferred", &Own::isDeferred),
                               Engine::As("url_parameters", &Own::urlParameters)>();
    }
};

// Tells the service that knows which advertisement brought a player what has become of them since. Phones
// have that service's own library; elsewhere the platform's analytics hear of it, and the log has all that
// the service would be told.
class Singular {
public:
    // Goes without analytics as well.
    Singular(const PlatformIdentification& identification, Analytics::IAnalytics* analytics,
             PlatformLogger logger);

    void SendEvent(const std::string& name) const;
    // What the player paid, in a currency like "EUR".
    void SendCustomRevenueEvent(const std::string& eventName, const std::string& currency,
                                double amount) const;

    // Each takes the place of the one before.
    void SetSingularLinkHandler(std::function<void(const SingularLinkParams&)> handler) {
        linkHandler = std::move(handler);
    }
    void SetDeferredDeepLinkHandler(std::function<void(const std::string& deepLink)> handler) {
        deferredLinkHandler = std::move(handler);
    }
    // The device calls this when the player comes by one.
    void ResolveLink(const SingularLinkParams& link) const;
    // By which the advertisers' network knows the player. Its own library tells it.
    void ConfigureFacebookAnonID(const std::string& anonId);

    // They go with every event. False when there is one of this name that isn't to be replaced.
    bool SetGlobalProperty(const std::string& key, const std::string& value, bool overrideExisting);
    void UnsetGlobalProperty(const std::string& key) { properties.Remove(key); }
    void ClearGlobalProperties() { properties.Clear(); }
    const TextMap& GlobalProperties() const { return properties; }

private:
    void Send(const std::string& event, const TextMap& parameters) const;

    const PlatformIdentification& identification;
    Analytics::IAnalytics* analytics;
    PlatformLogger logger;
    TextMap properties;
    std::function<void(const SingularLinkParams&)> linkHandler;
    std::function<void(const std::string&)> deferredLinkHandler;
};

}  // namespace Vuderaz::Platform
