#pragma once

#include "engine/core/Name.h"
#include "game/match3/level/PieceKinds.h"

// What dealt a hit: pieces may answer to it.
namespace Rivoze::Source::Match3::DamageOrigin {

// A match of candies of that colour, or a colour bomb that took it: "m3Red".
Engine::Name Match(CandyColor color);

inline const Engine::Name none;
inline const Engine::Name powerup = "powerup";
inline const Engine::Name explosion = "explosion";
inline const Engine::Name firework = "firework";
inline const Engine::Name wingedBomb = "wingedBomb";
inline const Engine::Name flyingTargetedFirework = "flyingTargetedFirework";
inline const Engine::Name comboOrigin = "comboOrigin";
inline const Engine::Name cbEffect = "cbEffect";
inline const Engine::Name cbExplosion = "cbExplosion";
inline const Engine::Name cbReplacement = "cbReplacement";
inline const Engine::Name bonusTime = "bonusTime";
inline const Engine::Name dart = "dart";
inline const Engine::Name mallet = "mallet";
inline const Engine::Name waterGun = "waterGun";

}  // namespace Rivoze::Source::Match3::DamageOrigin

namespace Rivoze::Source::Match3 {

struct MatchTools {
    // The colour of the match that dealt a hit. Anything else is `RandomCandy`, and so is a purple match:
    // coloured blockers take both as a hit of no colour.
    static CandyColor DmgInfoToColor(Engine::Name dmgOrigin);
};

}  // namespace Rivoze::Source::Match3
