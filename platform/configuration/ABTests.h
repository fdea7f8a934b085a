#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/core/Listening.h"
#include "platform/configuration/ABTestConfig.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform {

class RemoteConfig;

namespace Analytics {
class IAnalytics;
}

// The experiments that this player takes part in, and the group they were put into, as the remote
// configuration says. The service hears which ones the player knows; a player who takes part in none sends
// their versions below 0.
class ABTests {
public:
    ABTests(RemoteConfig& config, Analytics::IAnalytics& analytics, IPlatformNetworking& networking);

    // As the configuration has them now.
    std::vector<ABTestTest> GetTests() const;

    // The player stays out of all that are new from now on, or of a single one.
    void DisableNewTests();
    void ResetDisableNewTests();
    void DisableSpecificTest(const std::string& testName);

private:
    void ConfigUpdated();
    ABTestConfig Read() const;
    void Report(const std::vector<ABTestTest>& tests, const SegXPTracking& tracking) const;
    void TellService(const std::vector<ABTestTest>& tests) const;
    void Track(const std::vector<ABTestTest>& tests, const SegXPTracking& tracking) const;

    RemoteConfig& config;
    Analytics::IAnalytics& analytics;
    ServiceClient experiments;
    // The service was told at once that the player stays out of them.
    std::set<std::string> refused;
    Engine::Listening changes;
};

}  // namespace Vuderaz::Platform
