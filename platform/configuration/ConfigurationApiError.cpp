#include "platform/configuration/ConfigurationApiError.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"

namespace Vuderaz::Platform::Configuration {
namespace {

using Engine::Json;

// The values are the gRPC status codes and count up from Ok = 0, so NotFound is 5 and
// Unauthenticated 16. Adding or moving an entry in the middle would give later codes the wrong
// names.
enum class StatusCode {
    DoNotUse = -1,
    Ok,
    Cancelled,
    Unknown,
    InvalidArgument,
    DeadlineExceeded,
    NotFound,
    AlreadyExists,
    PermissionDenied,
    ResourceExhausted,
    FailedPrecondition,
    Aborted,
    OutOfRange,
    Unimplemented,
    Internal,
    Unavailable,
    DataLoss,
    Unauthenticated,
};

// The details stay raw JSON, since their members depend on the "@type" of each.
struct ApiError {
    int code = 0;
    std::string message;
    std::vector<Json> details;

    static auto Fields() {
        return Engine::Members<&ApiError::code, &ApiError::message, &ApiError::details>();
    }
};

// A member that is missing or isn't a string gives empty text, so odd details can't break the
// message.
std::string TextOf(const Json& detail, const char* member) {
    const auto found = detail.find(member);
    return found != detail.end() && found->is_string() ? found->get<std::string>() : "";
}

std::string DetailText(const Json& detail) {
    const std::string type = TextOf(detail, "@type");
    // Only the end is compared, as types come with a prefix such as "type.googleapis.com/".
    if (type.ends_with("google.rpc.RequestInfo")) return "RequestID = " + TextOf(detail, "requestId");
    if (type.ends_with("google.rpc.ResourceInfo")) {
        return Engine::Format("ResourceType = {0}\nResourceName = {1}\nOwner = {2}\nDescription = {3}",
                              TextOf(detail, "resourceType"), TextOf(detail, "resourceName"),
                              TextOf(detail, "owner"), TextOf(detail, "description"));
    }
    if (!type.ends_with("google.rpc.BadRequest")) return "No info for type " + type;
    const auto violations = detail.find("fieldViolations");
    // Without violations the heading is left out, too.
    if (violations == detail.end() || !violations->is_array() || violations->empty()) return "";
    std::string text = "Field violations:";
    for (const Json& violation : *violations) {
        if (violation.is_object())
            text += '\n' + TextOf(violation, "field") + " = " + TextOf(violation, "description");
    }
    return text;
}

}  // namespace

Exception ConfigurationApiException::From(const PlatformAnswer& answer) {
    Result<ApiError> said = FromJson<ApiError>(answer.rawData);
    ApiError error = said ? *said
                          : ApiError{static_cast<int>(StatusCode::Unknown),
                                     "Failed to parse Configuration error response"};
    // The body was unreadable, so the error of the request itself is added as a detail. Typed as
    // ResourceInfo, it goes through DetailText like the others and its message appears as the
    // description.
    if (!said && answer.error) {
        error.details.push_back({{"@type", "type.googleapis.com/google.rpc.ResourceInfo"},
                                 {"resourceType", "configuration"},
                                 {"resourceName", "configuration"},
                                 {"owner", "ConfigurationManager"},
                                 {"description", answer.error->message}});
    }
    std::string text = Engine::Format("ConfigurationApiException: {0}. Code={1} ({2})\n", error.message,
                                      StatusCode(error.code), error.code);
    if (!said) text += "Caused by " + Engine::Describe(said.error()) + '\n';
    const char* separator = "Details:\n\n";
    for (const Json& detail : error.details) {
        if (!detail.is_object()) continue;
        // The first detail is preceded by the "Details:" heading and later ones by an empty line.
        // If there are none, the heading never appears.
        text += std::exchange(separator, "\n") + TextOf(detail, "@type") + ":\n" + DetailText(detail) + '\n';
    }
    // The exception carries the HTTP status of the answer; the code from the body is found only in
    // the text.
    return Engine::MakeError<ConfigurationApiException>(answer.statusCode, text);
}

}  // namespace Vuderaz::Platform::Configuration
