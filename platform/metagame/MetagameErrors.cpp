#include "platform/metagame/MetagameErrors.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Text.h"

namespace Vuderaz::Platform {

MetagameServerError::Kind MetagameServerError::Cause() const {
    if (code == reset) return Kind::Lost;
    if (code == timeout) return Kind::Accident;
    if (code == internal) return Kind::Internal;
    if (code == "NUR-400") return Kind::Refused;
    const std::string reason = code == "NUR-500" || code == "NUR-000" ? Engine::ToLower(message) : "";
    if (reason == "error: servers under maintenance") return Kind::Maintenance;
    if (reason == "error: upgrade required") return Kind::TooOld;
    if (reason == "error: unauthorized") return Kind::Unauthorized;
    return Kind::Accident;
}

// Codes end in three digits, as those of HTTP do.
bool MetagameServerError::IsCritical() const {
    const std::string_view digits =
        std::string_view(code).substr(code.size() - std::min<std::size_t>(code.size(), 3));
    int status = 0;
    const bool isStatus = digits.size() == 3 && std::ranges::all_of(digits, [](char letter) {
                              return letter >= '0' && letter <= '9';
                          });
    if (isStatus) std::from_chars(digits.data(), digits.data() + digits.size(), status);
    return !isStatus || status >= 400 || !message.empty();
}

bool MetagameServerError::ConcernsEverything() const {
    const Kind kind = Cause();
    return kind == Kind::Maintenance || kind == Kind::TooOld || kind == Kind::Unauthorized;
}

}  // namespace Vuderaz::Platform
