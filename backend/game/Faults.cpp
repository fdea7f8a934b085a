#include "backend/game/Faults.h"

namespace Backend {

const Engine::Exception inMaintenance =
    Engine::MakeError<ServerError>(ServerError::failed, "error: servers under maintenance");
const Engine::Exception upgradeRequired =
    Engine::MakeError<ServerError>(ServerError::failed, "error: upgrade required");
const Engine::Exception unauthorized =
    Engine::MakeError<ServerError>(ServerError::failed, "error: unauthorized");
const Engine::Exception accident =
    Engine::MakeError<ServerError>(ServerError::failed, "error: this went wrong here, not at your side");

std::optional<Faults::Kind> Faults::Take(const std::string& route) {
    const auto found = next.find(route);
    if (found == next.end()) return {};
    const Kind kind = found->second;
    next.erase(found);
    return kind;
}

}  // namespace Backend
