#pragma once

#include "game/events/dropzone/DropZone.h"

namespace Game {

// What stands below it keeps away from a player who is about to lose crates: they have enough to decide.
class SafeStreak : public Engine::Component {
public:
    void WhenCreated() override {
        const DropZone& event = DropZone::Instance();
        if (event.IsOn() && event.Total() > 0) Object().SetActive(false);
    }
};

}  // namespace Game
