#include "game/events/league/DivisionLook.h"

#include <cmath>

#include "engine/core/Format.h"
#include "protocol/league.pb.h"

namespace Game {

DivisionLook DivisionLook::Of(protos::LeagueDivision division) {
    constexpr Engine::Color green{0.114f, 0.42f, 0.102f, 1}, blue{0.082f, 0.314f, 0.58f, 1},
        purple{0.306f, 0.114f, 0.541f, 1}, red{0.557f, 0.102f, 0.118f, 1};
    if (division >= protos::LEAGUE_DIVISION_CHAMPION) return {"ui/card-red", red};
    if (division >= protos::LEAGUE_DIVISION_PRO_1) return {"ui/card-purple", purple};
    if (division >= protos::LEAGUE_DIVISION_INTERMEDIATE_1) return {"ui/card-blue", blue};
    return {"ui/card-green", green};
}

std::string DivisionLook::Percentage(float bonus) {
    const auto tenths = static_cast<int>(std::lround(bonus * 1'000));
    if (tenths == 0) return "0%";
    return Engine::Format(tenths % 10 == 0 ? "+{0}%" : "+{0}.{1}%", tenths / 10, tenths % 10);
}

}  // namespace Game
