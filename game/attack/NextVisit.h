#pragma once

#include <optional>

#include "engine/scene/Singleton.h"
#include "game/attack/Rival.h"

namespace Game {

// Who is visited next, while the scene changes.
struct NextVisit : Engine::Singleton<NextVisit> {
    std::optional<Rival> rival;
};

}  // namespace Game
