#pragma once

#include "engine/scene/Part.h"
#include "game/match3/pieces/MultiTile.h"
#include "game/match3/pieces/Tile.h"

namespace Rivoze::Source::Match3 {

// The pictures of an element at one health: alone, with one neighbour of its kind, two at a corner, three,
// four, two that face each other.
struct ElementSpriteInfo {
    static auto Fields() { return Engine::Members<&ElementSpriteInfo::spriteByNumTouching>(); }
    std::vector<Engine::Name> spriteByNumTouching;
};

// What lies over or under the piece of a cell. Neighbours of one kind join into one shape.
class Element : public Tile {
public:
    static auto Fields() {
        return Tile::Fields() + Engine::Members<&Element::type, &Element::elementSpriteByHealth,
                                                &Element::innerCorners, &Element::innerCornerByHealth>();
    }
    using Base = Element;
    static constexpr Family itsFamily = Family::Element;

    Element() : Tile(itsFamily) {}

    ElementType type = ElementType::Grass;
    int elementLayer = -1;

    using Tile::Init;
    // Leaves its picture alone: that depends on neighbours that may not lie there yet.
    virtual void Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool, int layer);
    bool IsAboveTile() const { return elementLayer > 0; }
    int GetSpriteSortingOrder() const;

    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    void UpdateGameState(GameState& state) override { state.AddElement(type); }
    void UpdateSprite() override;
    void ReturnToPool() override;

private:
    std::vector<ElementSpriteInfo> elementSpriteByHealth;
    // Where the shape bends: up left, up right, down left, down right.
    std::vector<Engine::Part<Engine::SpriteRenderer>> innerCorners;
    std::vector<Engine::Name> innerCornerByHealth;
};

// One that covers several cells.
class MultiElement : public Element, public MultiTile {};

}  // namespace Rivoze::Source::Match3
