#pragma once

#include <memory>

#include "game/platform/GameEnvironment.h"

namespace Vuderaz::Platform {
class VuderazPlatform;
}

namespace Game {

// The platform with all services that the game uses. Nobody is signed in yet.
std::unique_ptr<Vuderaz::Platform::VuderazPlatform> BuildPlatform(const GameEnvironment& environment);

}  // namespace Game
