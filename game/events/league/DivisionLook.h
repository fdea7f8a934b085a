#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "game/state/LeaguesDivisionsData.h"

namespace Game {

// How a division looks on cards, and what it adds elsewhere.
struct DivisionLook {
    static DivisionLook Of(protos::LeagueDivision division);
    // "+4%", with one digit more where it isn't a whole number.
    static std::string Percentage(float bonus);

    Engine::Name card;
    Engine::Color edge;  // of white letters on it
};

}  // namespace Game
