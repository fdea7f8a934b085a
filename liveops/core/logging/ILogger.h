#pragma once

#include <array>
#include <memory>
#include <span>
#include <string_view>

#include "engine/core/Format.h"
#include "engine/core/Result.h"
#include "engine/data/Json.h"

namespace Vuderaz::Logging {

// The higher, the graver.
enum class LogLevel { Verbose, Debug, Information, Warning, Error, Fatal };

// Where live offers tell what they do:
//
//     logger.LogError("{offer} has no picture {key}", offer, key);
//
// What stands in braces is only there to be read: the objects take the places in their order.
class ILogger {
public:
    virtual ~ILogger() = default;

    // One that adds these to all that it writes; this one stays as it is.
    virtual std::shared_ptr<const ILogger> WithFields(const Engine::Json& fields) const = 0;

    template <class... Objects>
    void LogVerbose(std::string_view message, const Objects&... objects) const {
        Log(LogLevel::Verbose, {}, message, objects...);
    }
    template <class... Objects>
    void LogDebug(std::string_view message, const Objects&... objects) const {
        Log(LogLevel::Debug, {}, message, objects...);
    }
    template <class... Objects>
    void LogInfo(std::string_view message, const Objects&... objects) const {
        Log(LogLevel::Information, {}, message, objects...);
    }
    template <class... Objects>
    void LogWarning(std::string_view message, const Objects&... objects) const {
        Log(LogLevel::Warning, {}, message, objects...);
    }
    template <class... Objects>
    void LogError(std::string_view message, const Objects&... objects) const {
        Log(LogLevel::Error, {}, message, objects...);
    }
    template <class... Objects>
    void LogFatal(std::string_view message, const Objects&... objects) const {
        Log(LogLevel::Fatal, {}, message, objects...);
    }
    // With what caused it, at any level.
    template <class... Objects>
    void Log(LogLevel level, const Engine::Exception& cause, std::string_view message,
             const Objects&... objects) const {
        Write(level, cause, message,
              std::array<Engine::FormatArgument, sizeof...(objects)>{Engine::FormatArgument(objects)...});
    }
    virtual void Write(LogLevel level, const Engine::Exception& cause, std::string_view message,
                       std::span<const Engine::FormatArgument> objects) const = 0;
};

// Keeps all to itself.
std::shared_ptr<const ILogger> NullLogger();

}  // namespace Vuderaz::Logging
