#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <source_location>
#include <string>
#include <variant>

#include "engine/core/DateTime.h"
#include "engine/core/Result.h"

namespace Vuderaz::Platform {

// The lower, the graver.
enum class PlatformLogLevel { Suppress = -1, Fatal, Error, Warn, Info, Debug, Trace };

// What goes with a message besides its text: which request it was, how often it was tried.
using LogValue = std::variant<bool, std::int64_t, double, std::string>;
using LogFields = std::map<std::string, LogValue>;

struct LogMessage {
    PlatformLogLevel level;
    std::string message;
    std::source_location place;
    std::shared_ptr<const LogFields> metadata;
    Engine::Exception cause;
    Engine::DateTime clientTimestamp;
};

}  // namespace Vuderaz::Platform
