#pragma once

#include <optional>
#include <string>

namespace Vuderaz::Platform {

enum class PlatformType { Android, Editor, iOS, Linux, Mac, Windows };

struct SystemAndroidInfo {
    int apiLevel = 0;
    std::string brand, device;
};

struct SystemInfo {
    PlatformType platform = PlatformType::Linux;
    std::string version;
    std::optional<SystemAndroidInfo> android;
};

// Where the player is at home, as far as the device tells: "BR", "pt", "-03:00".
struct RegionInfo {
    std::string countryCode, languageCode, timeZoneOffset;
};

// What the game is played on. Read anew whenever the player comes back to the game, who may have changed the
// language meanwhile.
class IPlatformDeviceInfo {
public:
    virtual ~IPlatformDeviceInfo() = default;

    virtual const SystemInfo& System() const = 0;
    virtual const RegionInfo& Region() const = 0;
    virtual const std::string& Model() const = 0;
};

// As logs have them.
std::string ToString(const SystemInfo& system);
std::string ToString(const RegionInfo& region);
std::string ToString(const IPlatformDeviceInfo& device);

}  // namespace Vuderaz::Platform
