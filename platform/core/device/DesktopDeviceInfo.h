/*
 * Answers questions about the computer from members filled beforehand, so asking costs no reading
 * of files.
 */
#pragma once

#include "platform/core/device/IPlatformDeviceInfo.h"

namespace Vuderaz::Platform {

class PlatformApplicationEvents;

// A computer, as its system describes itself.
class DesktopDeviceInfo : public IPlatformDeviceInfo {
public:
    explicit DesktopDeviceInfo(PlatformApplicationEvents& events);

    const SystemInfo& System() const override { return system; }
    const RegionInfo& Region() const override { return region; }
    const std::string& Model() const override { return model; }

private:
    SystemInfo system;
    // Overwritten in place on each return to the game, so a reference from Region() shows the new
    // values.
    RegionInfo region;
    std::string model;
};

}  // namespace Vuderaz::Platform
