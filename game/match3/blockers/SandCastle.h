#pragma once

#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// Grows out of its sand-pit hit by hit. The last one brings it down, and sand goes everywhere.
class SandCastle : public MultiSpecialBlock {
public:
    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;

private:
    // Onto its own cells and those around them.
    void SpreadSand();
    void SpawnSand(int x, int y);
};

}  // namespace Rivoze::Source::Match3
