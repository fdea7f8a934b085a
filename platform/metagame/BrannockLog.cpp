/*
 * Keeps the log level as a number in the preference store, and passes a text on to the engine's
 * log only if its level is at least the kept one. The level is read anew for each text, so a
 * change counts from the next.
 */
#include "platform/metagame/BrannockLog.h"

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/storage/PreferenceStore.h"

namespace Brannock {
namespace {

constexpr const char* key = "brannock_log_level";
constexpr int silent = static_cast<int>(BrannockLogLevel::Disable);

}  // namespace

BrannockLogLevel LogLevel() {
    if (!Engine::PreferenceStore::Exists()) return BrannockLogLevel::Disable;
    // Clamped, so that a stored 9 reads as 4, Disable, and a stored -1 as 0, Debug.
    return static_cast<BrannockLogLevel>(
        std::clamp(Engine::PreferenceStore::Current().Get(key, silent), 0, silent));
}

void SetLogLevel(BrannockLogLevel level) {
    Engine::PreferenceStore::Current().Set(key, static_cast<int>(level));
}

void Log(BrannockLogLevel level, const std::string& text) {
    // A text of level Disable must stop here, as `names` has no entry for it.
    if (level < LogLevel() || level == BrannockLogLevel::Disable) return;
    constexpr const char* names[] = {"[DEBUG]", "[INFO]", "[WARN]", "[ERROR]"};
    Engine::Log(std::string(names[static_cast<int>(level)]) + " The game server's client " + text);
}

}  // namespace Brannock
