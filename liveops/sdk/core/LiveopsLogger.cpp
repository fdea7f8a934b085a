/*
 * Passes log lines on to the host's logger with a prefix put before each message.
 */
#include "liveops/sdk/core/LiveopsLogger.h"

#include <nlohmann/json.hpp>

namespace VUV::Liveops {

LiveopsLogger::LiveopsLogger(LoggerPtr host, std::string_view module)
    : host(std::move(host)),
      prefix("[Liveops SDK] ") {
    if (!module.empty()) prefix += "[" + std::string(module) + "] ";
}

LiveopsLogger::LoggerPtr LiveopsLogger::WithFields(const Engine::Json& fields) const {
    // A copy keeps the prefix; only its host is exchanged, so this logger goes on without the
    // fields.
    auto marked = std::make_shared<LiveopsLogger>(*this);
    marked->host = host->WithFields(fields);
    return marked;
}

void LiveopsLogger::Write(Vuderaz::Logging::LogLevel level, const Engine::Exception& cause,
                          std::string_view message, std::span<const Engine::FormatArgument> objects) const {
    host->Write(level, cause, prefix + std::string(message), objects);
}

}  // namespace VUV::Liveops
