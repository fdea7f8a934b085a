#pragma once

#include "game/level/lessons/LessonFinger.h"
#include "game/park/pages/NavBarController.h"

namespace Game {

// Somebody whom a lesson has led to a page, and who stays there, is shown the way back to the park.
class WayBackHint : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&WayBackHint::scroller, &WayBackHint::bar, &WayBackHint::finger>();
    }

    void EveryFrame() override;

private:
    Engine::Handle<ScrollerController> scroller;
    Engine::Handle<NavBarController> bar;
    Engine::Handle<Rivoze::Source::Match3::LessonFinger> finger;
    float waited = 0;
};

}  // namespace Game
