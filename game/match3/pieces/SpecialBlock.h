#pragma once

#include <optional>

#include "game/match3/pieces/MultiTile.h"
#include "game/match3/pieces/Tile.h"

namespace Rivoze::Source::Match3 {

// Obstacles that stay where they stand.
class SpecialBlock : public Tile {
public:
    static auto Fields() {
        using Self = SpecialBlock;
        return Tile::Fields() + Engine::Members<&Self::type, &Self::content, &Self::yields,
                                                &Self::fixedHealth, &Self::damageSoundByHealth>();
    }
    using Base = SpecialBlock;
    static constexpr Family itsFamily = Family::SpecialBlock;

    // Any hit breaks most of them, and they shake under it; templates name the others.
    SpecialBlock();

    SpecialBlockType type{};
    // The kind that goals ask for.
    virtual SpecialBlockType CountsAs() const { return type; }
    // What it lets out onto the board. It is worth a hit to whoever wants that.
    std::optional<MovingGoalType> content;
    // How many times one of them counts for a goal; 0 when there is no end to it.
    int yields = 1;

    void InitHealthData(int hp) override;
    void PlayDamageSound() override;
    void UpdateGameState(GameState& state) override { state.AddSpecialBlock(CountsAs()); }

protected:
    // Nothing is left to do for any of its kind.
    void SetSpecialBlocksComplete();

private:
    // Some kinds always take as many hits, whatever the level says.
    int fixedHealth = 0;
    // What a hit sounds like that leaves it at health 1, 2, 3... More health sounds like the last.
    std::vector<Engine::Name> damageSoundByHealth;
};

// One that covers several cells.
class MultiSpecialBlock : public SpecialBlock, public MultiTile {
public:
    static auto Fields() {
        using Self = MultiSpecialBlock;
        return SpecialBlock::Fields() +
               Engine::Members<&Self::allowMultiDamage, &Self::sizeX, &Self::sizeY, &Self::refillDelay>();
    }

    // After which its cells are refilled, whatever destroyed it. Else that is up to the hit.
    std::optional<float> refillDelay;

    // Kinds find in their records what else the level says about them.
    virtual void TakeShape(const SpecialBlockTileMulti& record) { MultiTile::TakeShape(record); }
};

// A cell of the park's ground: nothing ever enters it.
class Floor : public Tile {
public:
    using Base = Floor;
    static constexpr Family itsFamily = Family::Floor;

    Floor() : Tile(itsFamily) {}
};

}  // namespace Rivoze::Source::Match3
