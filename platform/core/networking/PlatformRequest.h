#pragma once

#include <chrono>
#include <limits>
#include <optional>
#include <string>

#include "engine/core/Result.h"
#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

enum class HTTPMethod { Unknown, Get, Post, Patch, Put };

// How patient a request is. After each failure it waits twice as long as before.
struct PlatformNetworkingOptions {
    std::chrono::seconds requestTimeout{30};
    std::chrono::seconds exponentialBackoffRetryInterval{1};
    int exponentialBackoffMaxAttempts = 5;
    // No wait is longer, when this is above 0.
    std::chrono::seconds maxRetryInterval{0};
    // Whether to try again also after a time-out, when the service may have acted all the same.
    bool outlastsTimeouts = false;

    // For questions whose answer is still worth knowing however long the service is away.
    static PlatformNetworkingOptions Untiring() {
        return {.exponentialBackoffMaxAttempts = std::numeric_limits<int>::max(),
                .maxRetryInterval = std::chrono::seconds(64),
                .outlastsTimeouts = true};
    }
};

// What to ask of one of the platform's services.
struct PlatformRequest {
    HTTPMethod method = HTTPMethod::Unknown;
    // Without a query; what comes from outside has gone through `UrlEncoded`.
    std::string url;
    // A record as JSON: `ToJson(record)`. Without one nothing is sent along.
    std::string body;
    TextMap query;
    TextMap headers;
    // The client's own when absent.
    std::optional<PlatformNetworkingOptions> options;
};

// A text as one part of an address, whatever signs it holds.
std::string UrlEncoded(std::string_view text);

// Stands in the place of a status when there is none.
enum class NetworkError { InternalError = -1, Timeout = -2 };

struct NetworkResponseError {
    std::string message;
};

// What came back, whoever asked for what.
struct PlatformAnswer {
    std::string rawData;
    // As HTTP has it, 0 when nobody answered, or a `NetworkError`.
    int statusCode = 0;
    // Present whenever the request failed.
    std::optional<NetworkResponseError> error;
    // Why the body doesn't read as what was asked for.
    Engine::Exception deserializationException{};
};

// What a service tells its callers of a request that failed: "ProtocolError (404)".
std::string ErrorText(const PlatformAnswer& answer);

}  // namespace Vuderaz::Platform
