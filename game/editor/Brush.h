#pragma once

#include "game/match3/level/Coord.h"
#include "game/match3/level/PieceKinds.h"
#include "game/match3/level/SpecialBlockType.h"

namespace Rivoze::Source::Match3 {

enum class BrushType { Candy, Element, Powerup, SpecialBlock, MovingGoal, Spawner, Empty, Hole, Floor };
// How much one touch paints.
enum class BrushMode { Tile, Row, Column, Fill };
// What it does with spawners: Add shows one that is there already.
enum class SpawnerBrush { Add, Copy, Erase };

// What the editor paints with.
struct Brush {
    BrushType type = BrushType::Candy;
    // Which of its type: a CandyType, an ElementType, ... An element of the kind None wipes elements off.
    int detail = static_cast<int>(CandyType::RandomCandy);
    BrushMode mode = BrushMode::Tile;
    int health = 1;

    // Of parcels and jellyfish.
    CandyColor color = CandyColor::Blue;
    // Of parcels.
    Coord size{4, 4};
    // Ducks that fall together have the same number.
    int group = 0;

    template <class Kind>
    Kind Is() const {
        return static_cast<Kind>(detail);
    }
    bool IsBlock(SpecialBlockType kind) const {
        return type == BrushType::SpecialBlock && Is<SpecialBlockType>() == kind;
    }
    bool IsElement(ElementType kind) const { return type == BrushType::Element && Is<ElementType>() == kind; }
};

}  // namespace Rivoze::Source::Match3
