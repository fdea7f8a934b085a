#pragma once

#include <array>

// The kinds of things that stand on a board. Files write their names; stored values and tables their numbers.
namespace Rivoze::Source::Match3 {

enum class CandyColor { Blue, Green, Purple, Red, Yellow, RandomCandy };
// As cells of a level name them; the numbers are those of the colours.
enum class CandyType { BlueCandy, GreenCandy, PurpleCandy, RedCandy, YellowCandy, RandomCandy };

enum class PowerupType { HorizontalFirework, VerticalFirework, TNT, ColorOrb, WingedBomb };

enum class ElementType { None, Grass, CottonCandy, GiftWrap, Sand };

enum class SpecialBlockType {
    Crate,
    Unbreakable,
    TicketDispenser,
    MilkBottles,
    IceCreamDisplay,
    IceSculpture,
    Bush,
    Freezer,
    PopcornBucket,
    Floor,
    BlueCrate,
    GreenCrate,
    PurpleCrate,
    RedCrate,
    YellowCrate,
    ColorCrate,
    TeddyBearBasket,
    DuckTarget,
    FireworkBox,
    ConfettiMachine,
    SandCastle,
    Jellyfish,
    GumballMachine,
    Pinata,
    ChickCannon,
    PlushieMachine,
};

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

// How many kinds of each there are, for tables and tallies.
template <class Kind>
constexpr int countOf = 0;
template <>
inline constexpr int countOf<CandyColor> = 6;
template <>
inline constexpr int countOf<PowerupType> = 5;
template <>
inline constexpr int countOf<ElementType> = 5;
template <>
inline constexpr int countOf<SpecialBlockType> = 26;
template <>
inline constexpr int countOf<MovingGoalType> = 8;
template <>
inline constexpr int countOf<BoosterType> = 4;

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
