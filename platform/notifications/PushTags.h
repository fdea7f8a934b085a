#pragma once

#include <concepts>
#include <string>

#include "engine/core/Listening.h"
#include "platform/core/Results.h"
#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

class PlatformIdentification;

// What the service that pushes notifications to phones is told of the player: who they are, and tags by which
// it can pick out players. Computers have no such service, so the log is told.
class PushTags {
public:
    // Without an id of the game's at that service, nothing is ever told.
    PushTags(std::string pushId, PlatformIdentification& identification, PlatformLogger logger);

    // For players who agreed to notifications.
    void Enable();

    // A tag is written in small letters, digits, _ and -.
    Result<> Set(const std::string& tag, const Engine::FormatArgument& value) const;
    // Yes is 1 there, and no is 0.
    Result<> Set(const std::string& tag, std::same_as<bool> auto value) const {
        return Set(tag, static_cast<int>(value));
    }
    Result<> Remove(const std::string& tag) const;

private:
    void TellWhoPlays() const;

    std::string pushId;
    PlatformIdentification& identification;
    PlatformLogger logger;
    bool isEnabled = false;
    Engine::Listening playerChanges;
};

}  // namespace Vuderaz::Platform
