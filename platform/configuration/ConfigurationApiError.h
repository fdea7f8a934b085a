#pragma once

#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform::Configuration {

// What the configuration service says when it can't help. Its message tells all that was said:
//
//     ConfigurationApiException: there is no such project. Code=NotFound (5)
class ConfigurationApiException : public ServiceError {
public:
    using ServiceError::ServiceError;

    // Made of a body like {"code": 5, "message": "...", "details": [...]}, and of any other.
    static Exception From(const PlatformAnswer& answer);
};

}  // namespace Vuderaz::Platform::Configuration
