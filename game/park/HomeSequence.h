#pragma once

#include <functional>
#include <vector>

#include "engine/async/Task.h"
#include "engine/async/Waits.h"
#include "engine/core/Tokens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/park/HomeStep.h"
#include "game/park/pages/ScrollerController.h"
#include "game/state/Stored.h"

namespace Game {

// What home shows one after the other. The objects below it are the list: the first whose step is due comes
// next, and when nothing is due home belongs to the player.
class HomeSequence : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&HomeSequence::controls, Engine::Optional(&HomeSequence::pages)>();
    }

    // Take no taps while a step is shown that wants the player's eye.
    Engine::Handle<Engine::CanvasGroup> controls;
    // What home shows waits until the player is back in the park.
    Engine::Handle<ScrollerController> pages;

    // None while home belongs to the player.
    const HomeStep* Current() const { return current; }
    // One invitation is enough until the player has tried another level.
    bool IsPutOff(const HomeStep& step) const;
    // For who is on the way to the next level: what nobody gets past comes now, and what only flies about at
    // home waits until then. False if there is nothing like that.
    bool HurryToWhatMustBeSeen();

    // Whoever is about to load home anew. No step begins meanwhile, as it would end with the scene before the
    // player has seen it.
    static inline Engine::Tokens reloads;

    void FirstFrame() override { Start(Run()); }
    void LateInFrame() override;

private:
    Engine::Routine Run();
    Engine::Routine Show(HomeStep& step);
    HomeStep* NextDue() const;
    bool MayCome(const HomeStep& step) const;
    bool IsPlayerBusy() const;
    // What must be seen and is still to come, if only once its server lets it.
    std::vector<HomeStep*> Awaited() const;
    // Shows that a server is awaited, if it takes a moment.
    Engine::Routine Hurry();

    std::vector<HomeStep*> steps;
    HomeStep* current = nullptr;
    Engine::RoutineHandle showing;
    bool letsPlayerGoOn = true;
    bool isInAHurry = false;  // the player, until they have seen it
    // After which try of which level something has invited the player last. Who has only been to the arcade,
    // or begins the game anew, isn't asked again.
    Stored<int> invitedAfter{"homeInvitedAfter", -1};
};

// Home shows how the player stands now, if it is there.
Engine::Task<> ShowHomeAnew();

// For scenes that follow what happens in them: they are left once another device has had the player.
void LeaveOnceElsewhere(Engine::Component& scene, std::function<void()> leave);

// For whoever has something to tell there. Home is loaded anew once the servers are back, and takes along
// what was told before. It isn't told to the next player on this device.
Engine::Wait UntilHomeStays();

}  // namespace Game
