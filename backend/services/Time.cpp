#include "backend/Service.h"
#include "engine/core/Clock.h"

namespace Backend {
namespace {

Answer Tell(const Call&) { return {200, std::to_string(Engine::Clock::Current().UtcNow().UnixSeconds())}; }

}  // namespace

// Tells the seconds since 1970.
Service Time() { return {.names = {"time"}, .operations = {{"GET /", Tell, Asks::Anybody}}}; }

}  // namespace Backend
