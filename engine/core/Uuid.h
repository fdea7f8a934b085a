#pragma once

#include <string>

namespace Engine {

// A new identifier that no other player's game will ever make: 36 letters like
// "2f1b8c44-5a0e-4c1d-9a57-0d7c1be3f6a2". In a game that was seeded it comes from the seed.
std::string NewUuid();

}  // namespace Engine
