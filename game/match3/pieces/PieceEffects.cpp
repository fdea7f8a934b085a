/*
 * Finds the name of the effect that goes with a kind of piece, with one overload for each enum of
 * kinds. Explosion reads tables in which an enumerator's value is the index, so their order must
 * follow the enums. Collected uses switches instead, because many kinds share one effect there. An
 * empty name stands for no effect, and callers have to expect it.
 */
#include "game/match3/pieces/PieceEffects.h"

#include <array>

namespace Rivoze::Source::Match3 {

using Engine::Name;

namespace {

// Kind is deduced from the second argument alone, and the array must then have exactly as many
// names as the enum has kinds. A table that is too short or too long doesn't compile; one in the
// wrong order does.
template <class Kind>
Name OfKind(const std::array<Name, countOf<Kind>>& effects, Kind kind) {
    return effects[static_cast<std::size_t>(kind)];
}

}  // namespace

Name PieceEffects::Explosion(CandyColor color) {
    // Built at the first call and kept. The sixth colour has no explosion.
    static const std::array<Name, 6> effects{"blueExplosion", "greenExplosion",  "purpleExplosion",
                                             "redExplosion",  "yellowExplosion", Name()};
    return OfKind(effects, color);
}

Name PieceEffects::Explosion(PowerupType type) {
    // The first two kinds share one effect, so the way a rocket points makes no difference here.
    static const std::array<Name, 5> effects{"fireworkExplosion", "fireworkExplosion", "tntExplosion",
                                             "colorOrbExplosion", "wingedBombExplosion"};
    return OfKind(effects, type);
}

Name PieceEffects::Explosion(ElementType type) {
    // The first kind of element has no effect.
    static const std::array<Name, 5> effects{Name(), "grassExplosion", "cottonCandyExplosion",
                                             "giftWrapExplosion", "sandExplosion"};
    return OfKind(effects, type);
}

Name PieceEffects::Explosion(MovingGoalType type) {
    static const std::array<Name, 8> effects{"snowconePool",       "candyApplePool", "goldfishPool1",
                                             "teddyBearPool",      "popcornPool",    "whackAMolePool",
                                             "hardCandyParticle1", "crystalBallPool"};
    return OfKind(effects, type);
}

Name PieceEffects::Explosion(SpecialBlockType type) {
    // Value 7, for instance, gives "freezerPool". The empty names at 1, 9, 15 and 16 hold the
    // places of kinds without an effect; leaving one out would shift all that follow. StartHpData
    // indexes its table of health by the same enum, so a new kind needs an entry in both.
    static const std::array<Name, 26> effects{"cratePool",
                                              Name(),
                                              "ticketDispenserPool",
                                              "milkBottlesPool",
                                              "iceCreamPool",
                                              "iceSculpturePool",
                                              "bushPool",
                                              "freezerPool",
                                              "popcornBucketPool",
                                              Name(),
                                              "blueColorCrateParticlePool",
                                              "greenColorCrateParticlePool",
                                              "purpleColorCrateParticlePool",
                                              "redColorCrateParticlePool",
                                              "yellowColorCrateParticlePool",
                                              Name(),
                                              Name(),
                                              "duckTargetBackgroundParticle",
                                              "fireworkBoxExplodedParticle",
                                              "confettiMachineExplodedParticle",
                                              "sandCastleExplodedParticle",
                                              "jellyfishDestroyedParticle",
                                              "gumballMachineDmgPool",
                                              "pinataParticle1",
                                              "chickCannonDmgPool",
                                              "plushieDamageParticles"};
    return OfKind(effects, type);
}

Name PieceEffects::Collected(MovingGoalType type) {
    // A kind not named here gets the common effect, so a new one works without a change, unlike in
    // the tables above.
    switch (type) {
        case MovingGoalType::Goldfish: return "goalCollectedUIWater";
        case MovingGoalType::TeddyBear:
        case MovingGoalType::WhackAMole: return "goalCollectedUIDirty";
        case MovingGoalType::HardCandy: return "goalCollectedUIHardCandy";
        default: return "goalCollectedUI";
    }
}

Name PieceEffects::Collected(SpecialBlockType type) {
    switch (type) {
        case SpecialBlockType::IceCreamDisplay:
        case SpecialBlockType::Freezer: return "goalCollectedUIIceCream";
        case SpecialBlockType::Jellyfish: return "goalCollectedUIWater";
        case SpecialBlockType::Pinata: return "goalCollectedUIHardCandy";
        case SpecialBlockType::ChickCannon: return "goalCollectedUIFeathers";
        case SpecialBlockType::PlushieMachine: return "goalCollectedUIPlushies";
        default: return "goalCollectedUI";
    }
}

}  // namespace Rivoze::Source::Match3
