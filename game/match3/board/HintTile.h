#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/Part.h"

namespace Rivoze::Source::Match3 {

// The part of a hint's frame that lies on one cell.
class HintTile : public Engine::Component {
public:
    static auto Fields() {
        using Self = HintTile;
        return Engine::Members<&Self::fill, &Self::left, &Self::right, &Self::up, &Self::down>();
    }

    int x = 0, y = 0;

    struct Edges {
        bool left, up, right, down;
    };
    void Show(Edges edges);
    void Hide();

private:
    Engine::Part<Engine::SceneObject> fill, left, right, up, down;
    bool isShown = false;
};

}  // namespace Rivoze::Source::Match3
