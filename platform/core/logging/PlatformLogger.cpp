/*
 * Turns a log call that has passed the level check in the header into one message and gives it to
 * the output, which all copies of a logger share. Fields sit in a shared map that isn't changed
 * once a logger holds it, so deriving a logger leaves the one it came from as it was.
 */
#include "platform/core/logging/PlatformLogger.h"

#include "platform/core/logging/LogOutput.h"

namespace Vuderaz::Platform {
namespace {

// A text that doesn't fit its objects is still worth reading.
std::string Filled(std::string_view text, std::span<const Engine::FormatArgument> objects) {
    if (objects.empty()) return std::string(text);
    try {
        return Engine::FormatList(text, objects);
    } catch (const Engine::FormatError&) {
        return std::string(text);
    }
}

}  // namespace

PlatformLogger::PlatformLogger(PlatformLogLevel level, std::shared_ptr<LogOutput> output)
    : level(level),
      output(std::move(output)) {}

PlatformLogger PlatformLogger::WithField(const std::string& key, LogValue value) const {
    return WithFields({{key, std::move(value)}});
}

PlatformLogger PlatformLogger::WithFields(const LogFields& added) const {
    // The added fields go in first and insert skips keys that are present, so a new value replaces
    // an inherited one.
    auto all = std::make_shared<LogFields>(added);
    if (fields) all->insert(fields->begin(), fields->end());
    PlatformLogger logger = *this;
    logger.fields = std::move(all);
    return logger;
}

void PlatformLogger::Write(PlatformLogLevel wanted, const Engine::Exception& cause, LogText message,
                           std::span<const Engine::FormatArgument> objects) const {
    output->Take({wanted, Filled(message.text, objects), message.place, fields, cause});
}

}  // namespace Vuderaz::Platform
