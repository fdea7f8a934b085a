#include "platform/core/Results.h"

namespace Vuderaz::Platform {

std::string ToString(const Error& error) {
    std::string text = "Error: [" + error.code + "] " + error.message;
    for (const auto& [key, value] : error.metadata) text += "\n- " + key + ": " + value;
    return text;
}

std::string ToString(const Result<>& result) {
    return std::string("Result: IsSuccessful=") + (result ? "True" : "False") +
           " Exception=" + (result.error() ? Engine::Describe(result.error()) : "null");
}

}  // namespace Vuderaz::Platform
