#pragma once

#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Part.h"
#include "game/match3/pieces/JoinedShape.h"

namespace Rivoze::Source::Match3 {

// The part of a hint's shape that lies on one cell.
class HintTile : public Engine::Component {
public:
    static auto Fields() {
        using Self = HintTile;
        return Engine::Members<&Self::picture, &Self::spriteByNumTouching, &Self::innerCorners>();
    }

    int x = 0, y = 0;

    // `holds` tells whether the shape covers a cell.
    template <class Holds>
    void Show(const Holds& holds) {
        const auto isFree = [&](Coord cell) { return !holds(cell); };
        Show(JoinedShape::At({x, y}, holds), JoinedShape::InnerCornersAt({x, y}, holds, isFree));
    }
    void Hide();

private:
    void Show(JoinedShape shape, const std::array<bool, 4>& corners);

    Engine::Part<Engine::SpriteRenderer> picture;
    std::vector<Engine::Name> spriteByNumTouching;
    std::vector<Engine::Part<Engine::SceneObject>> innerCorners;
    bool isShown = false;
};

}  // namespace Rivoze::Source::Match3
