#pragma once

#include <string>

#include "engine/core/Event.h"
#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

class PlatformIdentification;

namespace Analytics {
class IAnalytics;
}

// Tells the service that knows which advertisement brought a player what has become of them since. Phones
// have that service's own library; elsewhere the platform's analytics are all that hears of it.
class Singular {
public:
    // Goes without analytics as well.
    Singular(PlatformIdentification& identification, Analytics::IAnalytics* analytics);

    void SendEvent(const std::string& name) const;
    // What the player paid, in a currency like "EUR".
    void SendCustomRevenueEvent(const std::string& eventName, const std::string& currency,
                                double amount) const;

    // They go with every event. False when there is one of this name that isn't to be replaced.
    bool SetGlobalProperty(const std::string& key, const std::string& value, bool overrideExisting);
    void UnsetGlobalProperty(const std::string& key) { properties.Remove(key); }
    void ClearGlobalProperties() { properties.Clear(); }
    const TextMap& GlobalProperties() const { return properties; }

private:
    void Send(const std::string& event, const TextMap& parameters) const;

    Analytics::IAnalytics* analytics;
    TextMap properties;
};

}  // namespace Vuderaz::Platform
