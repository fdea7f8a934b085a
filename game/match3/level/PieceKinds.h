#pragma once

#include <array>

#include "engine/core/CountNames.h"

// The kinds of things that stand on a board. Files write their names; stored values and tables their numbers.
namespace Rivoze::Source::Match3 {

enum class CandyColor { Blue, Green, Purple, Red, Yellow, RandomCandy };
// As cells of a level name them; the numbers are those of the colours.
enum class CandyType { BlueCandy, GreenCandy, PurpleCandy, RedCandy, YellowCandy, RandomCandy };

enum class PowerupType { HorizontalFirework, VerticalFirework, TNT, ColorOrb, WingedBomb };

enum class ElementType { None, Grass, CottonCandy, GiftWrap, Sand };

// Obstacles. They are many, and there will be more: who needs their names includes them by themselves.
enum class SpecialBlockType;

enum class MovingGoalType {
    Snowcone,
    CandyApple,
    Goldfish,
    TeddyBear,
    Popcorn,
    WhackAMole,
    HardCandy,
    CrystalBall
};

enum class BoosterType { Dart, WaterGun, Mallet, Tornado };
enum class LimitType { Moves, Time };
enum class LevelDifficulty { Easy, Medium, Hard, VeryHard };
enum class CardinalDirection { Left, Up, Right, Down, None };
enum class FireworkDirection { Horizontal, Vertical };

// 1: such an element lies over the cell's piece; -1: under it.
constexpr int LayerOf(ElementType type) {
    return type == ElementType::CottonCandy || type == ElementType::GiftWrap ? 1 : -1;
}

// How many kinds of each there are, for tables and tallies.
template <class Kind>
inline constexpr int countOf = Engine::CountNames<Kind>();

// One value for each kind: `pieces[CandyColor::Red]`.
template <class Kind, class Value>
class PerKind {
public:
    Value& operator[](Kind kind) { return values[static_cast<std::size_t>(kind)]; }
    const Value& operator[](Kind kind) const { return values[static_cast<std::size_t>(kind)]; }
    auto begin() { return values.begin(); }
    auto end() { return values.end(); }
    auto begin() const { return values.begin(); }
    auto end() const { return values.end(); }

private:
    std::array<Value, countOf<Kind>> values{};
};

}  // namespace Rivoze::Source::Match3
