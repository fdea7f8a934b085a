#pragma once

#include <string>

#include "engine/core/OrderedMap.h"

namespace Vuderaz::Platform {

// Names and what they stand for, in the order in which they came: queries, headers, parameters of events.
using TextMap = Engine::OrderedMap<std::string, std::string>;

}  // namespace Vuderaz::Platform
