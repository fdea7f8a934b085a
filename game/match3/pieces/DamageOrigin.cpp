/*
 * Turns a candy colour into the name of its hit, and such a name back into a colour.
 */
#include "game/match3/pieces/DamageOrigin.h"

#include <array>

namespace Rivoze::Source::Match3 {

Engine::Name DamageOrigin::Match(CandyColor color) {
    static const std::array<Engine::Name, 6> origins{"m3Blue", "m3Green",  "m3Purple",
                                                     "m3Red",  "m3Yellow", "m3RandomCandy"};
    // The colour's number is the index, so the names must keep the order of CandyColor.
    return origins[static_cast<std::size_t>(color)];
}

CandyColor MatchTools::DmgInfoToColor(Engine::Name dmgOrigin) {
    for (const CandyColor color :
         {CandyColor::Yellow, CandyColor::Green, CandyColor::Blue, CandyColor::Red}) {
        if (dmgOrigin == DamageOrigin::Match(color)) return color;
    }
    return CandyColor::RandomCandy;
}

}  // namespace Rivoze::Source::Match3
