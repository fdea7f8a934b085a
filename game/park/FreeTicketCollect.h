#pragma once

#include "game/state/StoredEntry.h"
#include "game/ui/GenericTimer.h"

namespace Game {

// The button with the tickets that the player may fetch every few hours.
class FreeTicketCollect : public Engine::Component {
public:
    static auto Fields() {
        using Self = FreeTicketCollect;
        return Engine::Members<&Self::hours, &Self::whenReady, &Self::timer>();
    }
    static auto Operations() { return Engine::Members<&FreeTicketCollect::Collect>(); }

    bool IsCollectable() const;
    // Nothing before their time. They then fly to the meter that shows tickets.
    void Collect();

    void WhenCreated() override { UpdateState(); }

private:
    void UpdateState();
    Engine::TimeSpan Pause() const;

    float hours = 4;                                // between two times
    Engine::Handle<Engine::SceneObject> whenReady;  // shown only then
    Engine::Handle<GenericTimer> timer;             // shown only before
    StoredEntry<Engine::DateTime> readyAt{"freeTicketsReadyAt"};
};

}  // namespace Game
