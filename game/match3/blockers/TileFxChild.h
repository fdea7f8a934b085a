#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// One of the things that a block is made of: a bottle, a cone, a rocket in its box. The first hit takes it
// off.
class TileFxChild : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&TileFxChild::color, &TileFxChild::effect>(); }

    // Matches of this colour take it off first; `RandomCandy` has no colour.
    CandyColor color = CandyColor::RandomCandy;
    // What flies from its place.
    Engine::Name effect;

    bool HasPopped() const { return !Object().IsActiveSelf(); }
    void Init() { Object().SetActive(true); }
    void PopOut(GameBoard& board);
    // Rocks to one side and back.
    void Rock(bool toTheLeft);
};

// One of the jellyfish in a tank, which changes its colour.
class JellyfishPip : public TileFxChild {
public:
    void ChangeColor(CandyColor newColor);
};

}  // namespace Rivoze::Source::Match3
