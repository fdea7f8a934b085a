#pragma once

namespace Rivoze::Source::Match3 {

// Each has a template of its name, which says what it does. New ones come last: tables write the numbers.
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

}  // namespace Rivoze::Source::Match3
