#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/accounts/PlatformIdentification.h"
#include "platform/core/PlatformEnvironment.h"

namespace Vuderaz::Platform {

class Counter;
class PlatformMetrics;

// All that an identification tells. One that nobody has filled tells nothing.
struct IdentificationFacts {
    std::string player, deviceId, adId, bundleId, gameTokenId, tenantId;
    PlatformEnvironment environment = PlatformEnvironment::Sandbox;
    std::string platformVersion, gameVersion, gameBuildNumber;
    std::optional<InstallInfo> currentInstall, firstInstall;
    bool isReinstall = false, isFirstSession = false;
    std::int64_t sessionCount = 0;
    Engine::DateTime currentSessionStart, previousSessionStart;

    static IdentificationFacts Of(const PlatformIdentification& identification);
    static auto Fields() {
        using Own = IdentificationFacts;
        using Engine::As;
        return Engine::Members<
            As("Player", &Own::player), As("DeviceId", &Own::deviceId), As("AdId", &Own::adId),
            As("BundleId", &Own::bundleId), As("GameTokenId", &Own::gameTokenId),
            As("TenantId", &Own::tenantId), As("Environment", &Own::environment),
            As("PlatformVersion", &Own::platformVersion), As("GameVersion", &Own::gameVersion),
            As("GameBuildNumber", &Own::gameBuildNumber), As("CurrentInstall", &Own::currentInstall),
            As("FirstInstall", &Own::firstInstall), As("IsReinstall", &Own::isReinstall),
            As("IsFirstSession", &Own::isFirstSession), As("SessionCount", &Own::sessionCount),
            As("CurrentSessionStartDate", &Own::currentSessionStart),
            As("PreviousSessionStartDate", &Own::previousSessionStart)>();
    }
};

// Counts where two identifications differ, for whoever wants to replace the one in use by another, and has to
// know first that players stay who they are.
class IdentificationComparison {
public:
    explicit IdentificationComparison(PlatformMetrics& metrics);

    // The names of the values that differ. An install that one of them doesn't know is never the same.
    std::vector<std::string> CheckFieldMismatch(const IdentificationFacts& original,
                                                const IdentificationFacts& alternate);

private:
    Counter &comparisons, &mismatches;
};

}  // namespace Vuderaz::Platform
