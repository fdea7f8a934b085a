#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/data/Members.h"
#include "game/state/Stored.h"

namespace Game {

enum class BuildState {
    BUILDABLE,  // the next stage can be built
    DAMAGED,
    COMPLETE,
};

// How one attraction of the player's section stands, as it is stored.
struct SectionItemState {
    static auto Fields() {
        using Self = SectionItemState;
        return Engine::Members<&Self::buildState, &Self::buildLevel, &Self::lastAttackerAvatar,
                               &Self::lastAttackerFacebookId>();
    }

    BuildState buildState = BuildState::BUILDABLE;
    int buildLevel = 0;
    std::optional<std::string> lastAttackerAvatar, lastAttackerFacebookId;
};

}  // namespace Game
