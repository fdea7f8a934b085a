#include "platform/metagame/MetagameErrors.h"

#include "engine/core/Text.h"

namespace Vuderaz::Platform {

MetagameServerError::Kind MetagameServerError::Cause() const {
    if (code == reset) return Kind::Lost;
    if (code == internal) return Kind::Internal;
    if (code == "NUR-400") return Kind::Refused;
    const std::string reason = code == "NUR-500" || code == "NUR-000" ? Engine::ToLower(what()) : "";
    if (reason == "error: servers under maintenance") return Kind::Maintenance;
    if (reason == "error: upgrade required") return Kind::TooOld;
    if (reason == "error: unauthorized") return Kind::Unauthorized;
    return Kind::Accident;
}

bool MetagameServerError::ConcernsEverything() const {
    const Kind kind = Cause();
    return kind == Kind::Maintenance || kind == Kind::TooOld || kind == Kind::Unauthorized;
}

}  // namespace Vuderaz::Platform
