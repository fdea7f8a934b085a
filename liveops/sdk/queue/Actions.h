#pragma once

#include <string>

#include "engine/async/Task.h"
#include "engine/core/Result.h"

namespace VUV::Liveops {

enum class ActionType { Popup, Wheel, Game };

// Something that the services want the game to do.
struct LiveopsAction {
    std::string payload;
    ActionType type = ActionType::Popup;
    std::string liveopsTraceId, contentId;

    // However often it was asked for.
    bool IsSame(const LiveopsAction& other) const {
        return payload == other.payload && type == other.type && contentId == other.contentId;
    }
};

// Carries out the actions of one type. Ends when the player is done with it.
class IActionExecutor {
public:
    virtual ~IActionExecutor() = default;
    virtual Engine::Task<Engine::Result<>> Execute(LiveopsAction action) = 0;
};

}  // namespace VUV::Liveops
