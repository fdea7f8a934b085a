#pragma once

#include <string>

#include "engine/core/Tokens.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

// What may be going on while a board isn't at rest.
enum class Motion {
    SwapGoesOn,
    PieceFalls,
    MatchIsResolved,
    ColorOrbWorks,
    RocketsCross,  // those of a rocket with a bomb
    Blast,
    BoosterWorks,
    GiftsCome,
    BlockWorks,
};

// Who is at what. Whoever begins something holds its token until that is done:
//
//     const Engine::Token exploding = board.motions.Begin(Motion::Blast);
class Motions {
public:
    [[nodiscard]] Engine::Token Begin(Motion motion) { return kinds[motion].Take(); }
    bool Has(Motion motion) const { return kinds[motion].AnyOut(); }
    bool HasAny() const;
    // By name.
    std::string ToString() const;
    void Clear();

private:
    PerKind<Motion, Engine::Tokens> kinds;
};

}  // namespace Rivoze::Source::Match3
