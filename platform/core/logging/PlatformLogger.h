#pragma once

#include <array>
#include <memory>
#include <source_location>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Format.h"
#include "platform/core/logging/LogMessage.h"

namespace Vuderaz::Platform {

class LogOutput;

// A text to log, and the place in the code that says it.
struct LogText {
    LogText(const char* text, std::source_location place = std::source_location::current())
        : text(text),
          place(place) {}
    LogText(const std::string& text, std::source_location place = std::source_location::current())
        : text(text),
          place(place) {}

    std::string_view text;
    std::source_location place;
};

// Writes what the platform does to the log, for whoever has to find out what went wrong:
//
//     logger.LogInfo("[Store] {0} products arrived", products.size());
//
// A logger is a small value. Copy it, keep it, use it on any thread; what its level leaves out costs next to
// nothing.
class PlatformLogger {
public:
    // Writes nothing.
    PlatformLogger() = default;
    PlatformLogger(PlatformLogLevel level, std::shared_ptr<LogOutput> output);

    PlatformLogLevel LogLevel() const { return level; }
    bool Writes(PlatformLogLevel wanted) const { return wanted <= level; }

    // A logger that adds these to all that it writes; this one stays as it is.
    [[nodiscard]] PlatformLogger WithField(const std::string& key, LogValue value) const;
    [[nodiscard]] PlatformLogger WithFields(const LogFields& fields) const;

    // {0}, {1} and so on stand for the objects. Without any, the text is written as it is.
    template <class... Objects>
    void LogTrace(LogText message, const Objects&... objects) const {
        Log(PlatformLogLevel::Trace, {}, message, objects...);
    }
    template <class... Objects>
    void LogDebug(LogText message, const Objects&... objects) const {
        Log(PlatformLogLevel::Debug, {}, message, objects...);
    }
    template <class... Objects>
    void LogInfo(LogText message, const Objects&... objects) const {
        Log(PlatformLogLevel::Info, {}, message, objects...);
    }
    template <class... Objects>
    void LogWarning(LogText message, const Objects&... objects) const {
        Log(PlatformLogLevel::Warn, {}, message, objects...);
    }
    template <class... Objects>
    void LogError(LogText message, const Objects&... objects) const {
        Log(PlatformLogLevel::Error, {}, message, objects...);
    }
    template <class... Objects>
    void LogFatal(LogText message, const Objects&... objects) const {
        Log(PlatformLogLevel::Fatal, {}, message, objects...);
    }

    template <class... Objects>
    void Log(PlatformLogLevel wanted, LogText message, const Objects&... objects) const {
        Log(wanted, {}, message, objects...);
    }

    // With what caused it.
    template <class... Objects>
    void LogWarning(const Engine::Exception& cause, LogText message, const Objects&... objects) const {
        Log(PlatformLogLevel::Warn, cause, message, objects...);
    }
    template <class... Objects>
    void LogError(const Engine::Exception& cause, LogText message, const Objects&... objects) const {
        Log(PlatformLogLevel::Error, cause, message, objects...);
    }
    template <class... Objects>
    void LogFatal(const Engine::Exception& cause, LogText message, const Objects&... objects) const {
        Log(PlatformLogLevel::Fatal, cause, message, objects...);
    }

private:
    template <class... Objects>
    void Log(PlatformLogLevel wanted, const Engine::Exception& cause, LogText message,
             const Objects&... objects) const {
        if (!Writes(wanted)) return;
        Write(wanted, cause, message,
              std::array<Engine::FormatArgument, sizeof...(objects)>{Engine::FormatArgument(objects)...});
    }
    void Write(PlatformLogLevel wanted, const Engine::Exception& cause, LogText message,
               std::span<const Engine::FormatArgument> objects) const;

    PlatformLogLevel level = PlatformLogLevel::Suppress;
    std::shared_ptr<LogOutput> output;
    std::shared_ptr<const LogFields> fields;
};

}  // namespace Vuderaz::Platform
