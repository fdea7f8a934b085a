#pragma once

#include <utility>

#include "engine/async/Cancellation.h"
#include "game/state/PlayerSingleton.h"

namespace Game {

// Who plays now. What a scene waits for goes with the scene, and what the servers are asked ends with the
// player. So does a task that waits for anything else on their behalf, so that the next one on this device
// neither hears nor gets what was meant for the last:
//
//     co_await Engine::NextFrame(ThisPlayer::Leaves());
class ThisPlayer : public PlayerSingleton<ThisPlayer> {
public:
    static const Engine::Cancellation& Leaves() { return Instance().stay.Token(); }

    void ForgetPlayer() { std::exchange(stay, {}).Cancel(); }

private:
    Engine::CancellationSource stay;
};

}  // namespace Game
