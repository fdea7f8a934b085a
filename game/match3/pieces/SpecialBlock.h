#pragma once

#include "game/match3/pieces/MultiTile.h"
#include "game/match3/pieces/Tile.h"

namespace Rivoze::Source::Match3 {

// Obstacles that stay where they stand.
class SpecialBlock : public Tile {
public:
    static auto Fields() { return Tile::Fields() + Engine::Members<&SpecialBlock::type>(); }
    using Base = SpecialBlock;
    static constexpr Family itsFamily = Family::SpecialBlock;

    SpecialBlock() : Tile(itsFamily) {}

    SpecialBlockType type = SpecialBlockType::Crate;

    void ShowExplosionFx() override;
    void UpdateGameState(GameState& state) override { state.AddSpecialBlock(type); }
};

// One that covers several cells.
class MultiSpecialBlock : public SpecialBlock, public MultiTile {
public:
    static auto Fields() {
        return SpecialBlock::Fields() + Engine::Members<&MultiSpecialBlock::allowMultiDamage>();
    }
};

// A cell of the park's ground: nothing ever enters it.
class Floor : public Tile {
public:
    static auto Fields() { return Tile::Fields(); }
    using Base = Floor;
    static constexpr Family itsFamily = Family::Floor;

    Floor() : Tile(itsFamily) {}
};

}  // namespace Rivoze::Source::Match3
