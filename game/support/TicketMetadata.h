#pragma once

#include "game/support/TicketScreen.h"

namespace Vuderaz::Platform {
class VuderazPlatform;
}

namespace Rivoze::Support {

// What every ticket tells of the player, the game and the device, so that nobody has to ask. The device is
// read anew.
FieldValues DescribePlayerAndDevice(const Vuderaz::Platform::VuderazPlatform& platform,
                                    const std::string& osVersion);

}  // namespace Rivoze::Support
