#pragma once

#include <chrono>
#include <functional>
#include <string>

#include "platform/core/PlatformEnvironment.h"
#include "platform/core/logging/LogMessage.h"

namespace Vuderaz::Platform {

// Whether what is logged also goes to the platform's own service, and how often.
struct RemoteLoggerOptions {
    bool isEnabled = false;
    std::chrono::seconds logUploadInterval{5};
};

struct PlatformLoggerOptions {
    PlatformLogLevel logLevel = PlatformLogLevel::Info;
    // The message on a line of its own, above all that is known about it.
    bool enableHumanReadableOutput = true;
    RemoteLoggerOptions remoteLoggerOptions;

    // In place of the game's log, and of the platform's own service. Both are called on the main thread.
    std::function<void(PlatformLogLevel level, const std::string& text)> localLogger;
    std::function<void(const LogMessage& message)> remoteLogger;
    // Names this run; a new one is drawn when left empty.
    std::string sessionId;

    static PlatformLoggerOptions DefaultOptions(PlatformEnvironment environment) {
        switch (environment) {
            case PlatformEnvironment::Sandbox:
            case PlatformEnvironment::Development: return {PlatformLogLevel::Debug};
            case PlatformEnvironment::Alpha:
            case PlatformEnvironment::Production: return {PlatformLogLevel::Warn};
            default: return {PlatformLogLevel::Info};
        }
    }
};

}  // namespace Vuderaz::Platform
