#pragma once

#include <string>

#include "platform/core/TextMap.h"

namespace Vuderaz::Platform::Analytics {

// Writes an event down where developers read it, whether it is sent to anybody or not.
void WriteDown(const std::string& eventId, const TextMap& parameters);

}  // namespace Vuderaz::Platform::Analytics
