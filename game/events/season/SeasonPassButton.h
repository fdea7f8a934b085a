#pragma once

#include "engine/ui/CanvasGroup.h"
#include "game/events/season/SeasonPass.h"

namespace Game {

// Beside the EventButton of the season pass: while gifts wait there, it asks to be opened and doesn't tell
// the time.
class SeasonPassButton : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&SeasonPassButton::timer, &SeasonPassButton::open>(); }

    void EveryFrame() override {
        const bool areGiftsWaiting = SeasonPass::Instance().Count() > 0;
        timer->alpha = areGiftsWaiting ? 0 : 1;
        open->alpha = areGiftsWaiting ? 1 : 0;
    }

private:
    Engine::Handle<Engine::CanvasGroup> timer, open;
};

}  // namespace Game
