#pragma once

#include <string>

namespace Engine {

// A new identifier that no other player's game will ever make, also when both began with the same seed:
// "2f1b8c44-5a0e-4c1d-9a57-0d7c1be3f6a2".
std::string NewUuid();

}  // namespace Engine
