#pragma once

#include "game/park/HomeStep.h"
#include "game/park/bins/ShieldCount.h"
#include "game/park/news/PopBalloonNotification.h"
#include "game/park/news/Visit.h"
#include "game/park/section/OwnSection.h"

namespace Game {

// Whoever comes into the park while the player is at home is seen at work.
class VisitorReception : public HomeStep {
public:
    static auto Fields() {
        using Self = VisitorReception;
        return Engine::Members<&Self::section, &Self::hidden, &Self::shields, &Self::balloon, &Self::coins>();
    }

    bool IsDue() const override;
    Engine::Routine Show() override;
    // A raid is over before one could press anything.
    bool LetsPlayerGoOn() const override;

    void FirstFrame() override;

private:
    // A second in sight is enough, be it while the player goes on. Who has had less of it, under a dialog, on
    // another page or on the way into a level, is told again once they are back.
    Engine::Routine AwaitReader(Visit raid);
    // Seconds that are missing yet. Who is always quick reads it bit by bit, from one level to the next.
    static inline float unread = 1;
    // What is cut off, as the game ends or home is shown anew, comes again.
    Engine::Routine ShowAttack(Visit attack);

    Engine::Handle<OwnSection> section;
    std::vector<Engine::Handle<Engine::SceneObject>> hidden;  // during an attack
    Engine::Handle<ShieldCount> shields;
    Engine::Handle<PopBalloonNotification> balloon;
    Engine::Handle<Engine::SceneObject> coins;  // their meter
};

}  // namespace Game
