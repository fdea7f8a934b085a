#pragma once

#include <optional>

#include "game/attack/Rival.h"
#include "game/state/PlayerSingleton.h"

namespace Game {

// Who is visited next, while the scene changes.
struct NextVisit : PlayerSingleton<NextVisit> {
    std::optional<Rival> rival;

    void ForgetPlayer() { rival.reset(); }
};

}  // namespace Game
