#pragma once

#include "engine/scene/SceneObject.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// Finds the host a place on the board's upper edge: at the left or the right, where there is more room below
// the goals. Where there is none he stays away.
class BoardHost : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&BoardHost::board, &BoardHost::lowest, &BoardHost::highest>();
    }

    void WhenCreated() override;

private:
    void Stand();

    Engine::Handle<GameBoard> board;
    // How high he may be in the world.
    float lowest = 1.7f, highest = 3.4f;
};

}  // namespace Rivoze::Source::Match3
