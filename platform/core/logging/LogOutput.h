#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/async/MainThread.h"
#include "engine/data/Json.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/logging/LogMessage.h"
#include "platform/core/logging/PlatformLoggerOptions.h"

namespace Vuderaz::Platform {

// Where the messages of all loggers of a platform end: in the game's log, written by the main thread.
class LogOutput : public std::enable_shared_from_this<LogOutput> {
public:
    LogOutput(std::shared_ptr<const PlatformIdentity> identity, const PlatformLoggerOptions& options);

    // From any thread. On the main thread it is written when this returns, else in the next frame.
    void Take(LogMessage message);
    // At once, on whichever thread: there will be no other frame.
    void TakeLast(LogMessage message);

    const std::string& SessionId() const { return sessionId; }

    // Told of each message after it was written.
    std::function<void(const LogMessage&)> written;

private:
    void Write(LogMessage message);
    std::string Format(const LogMessage& message) const;

    Engine::MainThread main = Engine::ThisThread();
    std::shared_ptr<const PlatformIdentity> identity;
    bool isHumanReadable;
    std::function<void(PlatformLogLevel, const std::string&)> write;
    std::string sessionId;
};

// A message in JSON, its members named as developers or as the platform's service read them.
enum class LogNames { Local, Remote };
void AddMessage(Engine::Json& json, const LogMessage& message, LogNames names);

}  // namespace Vuderaz::Platform
