#pragma once

#include <string>

#include "backend/game/GameServer.h"

namespace Backend {

// Lets go wrong what a developer wants to see: "slow 3", "drop match3.finish", "push attack". Answers with
// {"ok": true}, or {"error": "why not"}. An order that nobody knows is answered with all that there are.
std::string Obey(GameServer& server, const std::string& order);

}  // namespace Backend
