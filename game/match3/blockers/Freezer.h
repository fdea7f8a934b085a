#pragma once

#include "engine/scene/Part.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// Loses its padlock, its chain and its handle, stands open, and then flies to its goal as a whole.
class Freezer : public MultiSpecialBlock {
public:
    static auto Fields() { return MultiSpecialBlock::Fields() + Engine::Members<&Freezer::coldAir>(); }

    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    void UpdateSprite() override;
    // Counted where it arrives.
    void UpdateGameState(GameState&) override {}

private:
    // Comes out while the door is open.
    Engine::Part<Engine::SceneObject> coldAir;
};

}  // namespace Rivoze::Source::Match3
