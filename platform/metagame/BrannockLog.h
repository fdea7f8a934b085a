#pragma once

#include <string>

namespace Brannock {

// How much the game's line to its server tells of itself. Developers choose it, for this run and all later
// ones; it is silent otherwise.
enum class BrannockLogLevel { Debug, Info, Warn, Error, Disable };

BrannockLogLevel LogLevel();
void SetLogLevel(BrannockLogLevel level);

// On the main thread: "[DEBUG] The game server's client " and the text.
void Log(BrannockLogLevel level, const std::string& text);

}  // namespace Brannock
