#pragma once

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

    // Whoever is about to load home anew. No step begins meanwhile, as it would end with the scene before the
    // player has seen it.
    static inline Engine::Tokens reloads;

    void FirstFrame() override { Start(Run()); }
    void LateInFrame() override;

private:
    Engine::Routine Run();
    HomeStep* NextDue() const;
    bool IsPlayerBusy() const;

    std::vector<HomeStep*> steps;
    HomeStep* current = nullptr;
    bool letsPlayerGoOn = true;
    // After which try of which level something has invited the player last. Who has only been to the arcade,
    // or begins the game anew, isn't asked again.
    Stored<int> invitedAfter{"homeInvitedAfter", -1};
};

// Home shows how the player stands now, if it is there.
Engine::Task<> ShowHomeAnew();

// For whoever has something to tell there. Home is loaded anew once the servers are back, and takes along
// what was told before. It isn't told to the next player on this device.
Engine::Wait UntilHomeStays();

}  // namespace Game
