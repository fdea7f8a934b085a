#pragma once

#include <set>
#include <string>

#include "engine/core/Listening.h"
#include "platform/configuration/ABTestOptions.h"

namespace Vuderaz::Platform {

class DefaultSerializer;
class IPlatformNetworking;
class RemoteConfig;

namespace Analytics {
class IAnalytics;
}

// The experiments that this player takes part in, and the group they were put into, as the remote
// configuration says. The service hears which ones the player knows; a player who takes part in none sends
// their versions below 0.
class ABTests {
public:
    ABTests(ABTestOptions options, RemoteConfig& remote, Analytics::IAnalytics& analytics,
            IPlatformNetworking& networking);

    // As the configuration has them now.
    Tests GetTests() const { return config->Get().tests; }

    // The player stays out of all that are new from now on, or of a single one.
    void DisableNewTests();
    void ResetDisableNewTests();
    void DisableSpecificTest(const std::string& testName);

    // For developers: what the player knows, none where the game remembers that itself; telling the service
    // of other tests; and taking the configuration as if it were new.
    DefaultSerializer* LocalTestSerializer() const;
    void UpdateRemoteConfig(const Tests& tests, bool forceUpdate) const;
    void ConfigUpdated();

private:
    void Report(const Tests& tests, const SegXPTracking& tracking) const;
    void Track(const Tests& tests, const SegXPTracking& tracking) const;

    std::shared_ptr<IConfig> config;
    std::shared_ptr<ITestSerializer> known;
    decltype(ABTestOptions::customLogger) log;
    decltype(ABTestOptions::customSegXpTrackingCallback) post;
    // The service was told at once that the player stays out of them.
    std::set<std::string> refused;
    Engine::Listening changes;
};

}  // namespace Vuderaz::Platform
