#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "game/level/boosters/BoosterActiveMenu.h"
#include "game/level/boosters/BoosterButton.h"

namespace Rivoze::Source::Match3 {

// The four boosters below the board, and what is said of the one that was chosen.
class BoosterBar : public Engine::Component {
public:
    static auto Fields() {
        using Self = BoosterBar;
        return Engine::Members<&Self::animator, &Self::buttons, &Self::boosterActiveMenu>();
    }

    // Shows which boosters the scene's level allows.
    void SetData();
    void FlyIn();
    void FlyOut();

    BoosterButton* GetBoosterButton(BoosterType type) const;

    void WhenCreated() override;

private:
    bool IsThere() const;
    void FollowBoosterMode();

    Engine::Handle<Engine::Animator> animator;
    std::vector<Engine::Handle<BoosterButton>> buttons;
    Engine::Handle<BoosterActiveMenu> boosterActiveMenu;
};

}  // namespace Rivoze::Source::Match3
