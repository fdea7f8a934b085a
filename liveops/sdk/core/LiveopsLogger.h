#pragma once

#include "liveops/core/logging/ILogger.h"

namespace VUV::Liveops {

// Marks every line as the SDK's, and as that of one of its modules: "[Liveops SDK] [Offers] ...".
class LiveopsLogger : public Vuderaz::Logging::ILogger {
public:
    using LoggerPtr = std::shared_ptr<const Vuderaz::Logging::ILogger>;

    explicit LiveopsLogger(LoggerPtr host, std::string_view module = {});

    LoggerPtr WithFields(const Engine::Json& fields) const override;
    void Write(Vuderaz::Logging::LogLevel level, const Engine::Exception& cause, std::string_view message,
               std::span<const Engine::FormatArgument> objects) const override;

private:
    LoggerPtr host;
    std::string prefix;
};

}  // namespace VUV::Liveops
