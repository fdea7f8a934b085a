#pragma once

#include "engine/scene/SceneObject.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// Finds the host a place to stand on the board's upper edge: where there is most room below the goals, and
// then as far out as can be. Where there is none he stands in the corner beside the boosters.
class BoardHost : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&BoardHost::board, &BoardHost::lowest, &BoardHost::highest>();
    }

    // When play begins. Before that he may be busy with a lesson.
    void Come();
    // Where he holds what he gives: never behind the boosters.
    Engine::Vec3 Hands() const;

    void WhenCreated() override;

private:
    void Stand();

    Engine::Handle<GameBoard> board;
    bool hasCome = false;
    // How high he may be in the world.
    float lowest = 1.7f, highest = 3.4f;
};

}  // namespace Rivoze::Source::Match3
