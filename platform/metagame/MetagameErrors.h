#pragma once

#include <stdexcept>
#include <string>

#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

// The game server has answered that it won't: `ErrorAs<MetagameServerError>(result.error())`.
class MetagameServerError : public std::runtime_error {
public:
    MetagameServerError(std::string code, const std::string& message, TextMap metadata = {})
        : std::runtime_error(message),
          code(std::move(code)),
          metadata(std::move(metadata)) {}

    const std::string& Code() const { return code; }
    const TextMap& Metadata() const { return metadata; }

private:
    std::string code;
    TextMap metadata;
};

// The game server couldn't be reached, or the connection was lost.
class MetagameConnectionError : public std::runtime_error {
public:
    MetagameConnectionError(std::string code, const std::string& message)
        : std::runtime_error(message),
          code(std::move(code)) {}

    const std::string& Code() const { return code; }

private:
    std::string code;
};

}  // namespace Vuderaz::Platform
