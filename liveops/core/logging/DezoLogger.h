#pragma once

#include <string>

#include <nlohmann/json.hpp>

#include "liveops/core/logging/ILogger.h"

namespace Vuderaz::DezoLogger {

// Writes to the game's own journal.
class DezoLogger : public Logging::ILogger {
public:
    DezoLogger() = default;
    explicit DezoLogger(Engine::Json fields);

    // What is less grave isn't written.
    Logging::LogLevel logLevel = Logging::LogLevel::Verbose;

    // Throws std::invalid_argument for a field that is there already.
    std::shared_ptr<const ILogger> WithFields(const Engine::Json& added) const override;

protected:
    void Write(Logging::LogLevel level, const Engine::Exception& cause, std::string_view message,
               std::span<const Engine::FormatArgument> objects) const override;

private:
    Engine::Json fields;
    std::string serializedFields;
};

// "{player} has {count}" becomes "{0} has {1}".
std::string Sanitize(std::string_view text);

}  // namespace Vuderaz::DezoLogger
