#pragma once

#include "engine/core/Handle.h"

namespace Vuderaz::Platform {
class Singular;
}

namespace Game {

// Tells the service that knows which advertisement brought a player how far they have come since.
class MMPHandler : public Engine::Handled {
public:
    explicit MMPHandler(const Vuderaz::Platform::Singular& singular);
};

}  // namespace Game
