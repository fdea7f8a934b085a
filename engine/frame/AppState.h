#pragma once

#include "engine/core/Event.h"
#include "engine/core/Service.h"

namespace Engine {

// How the app stands with the player: in front of them, put away, or about to end. The window, a tool or a
// test tells it; the game listens.
class AppState : public Service<AppState> {
public:
    // Whether what the player types and touches goes to the game.
    bool HasFocus() const { return focus; }
    void SetFocus(bool now) {
        if (focus == now) return;
        focus = now;
        focusChanged(now);
    }
    // Put away: no frames run until it is back.
    bool IsPaused() const { return paused; }
    void SetPaused(bool now) {
        if (paused == now) return;
        paused = now;
        pauseChanged(now);
    }
    // The run ends after this frame. Asked once more, nothing happens.
    bool IsQuitting() const { return quitting; }
    void Quit() {
        if (quitting) return;
        quitting = true;
        quits();
    }

    // The system is short of memory.
    void WarnOfLowMemory() { ++lowMemoryWarnings; }
    int LowMemoryWarnings() const { return lowMemoryWarnings; }

    Event<bool> focusChanged, pauseChanged;
    Event<> quits;
    // For the little that has to go on while the app is put away.
    Event<> everySecondAway;

private:
    bool focus = true, paused = false, quitting = false;
    int lowMemoryWarnings = 0;
};

}  // namespace Engine
