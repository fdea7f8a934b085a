#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Label.h"
#include "game/park/section/OwnSection.h"

namespace Game {

// The way into the build menu, which says how much can be built right now. A tap on the park leads there too.
class BuildButton : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&BuildButton::section, &BuildButton::badge, &BuildButton::hammer,
                               &BuildButton::arrow, &BuildButton::levelArrow>();
    }

    static auto Operations() { return Engine::Members<&BuildButton::OpenMenu>(); }

    void OpenMenu();

    void WhenCreated() override;
    void FirstFrame() override;

private:
    void CountOffers();

    Engine::Handle<OwnSection> section;
    Engine::Handle<Engine::SceneObject> badge;
    // It knocks as long as something can be built.
    Engine::Handle<Engine::Animator> hammer;
    // Points at the button when there is much to build, and sooner the more is complete. Until then another
    // one points at the next level, which brings coins.
    Engine::Handle<Engine::SceneObject> arrow, levelArrow;
};

}  // namespace Game
