#include "game/events/league/DivisionLook.h"

#include <cmath>

#include "engine/core/Format.h"
#include "game/ui/Edges.h"
#include "protocol/league.pb.h"

namespace Game {

DivisionLook DivisionLook::Of(protos::LeagueDivision division) {
    if (division >= protos::LEAGUE_DIVISION_CHAMPION) return {"ui/card-red", Edges::red};
    if (division >= protos::LEAGUE_DIVISION_PRO_1) return {"ui/card-purple", Edges::purple};
    if (division >= protos::LEAGUE_DIVISION_INTERMEDIATE_1) return {"ui/card-blue", Edges::blue};
    return {"ui/card-green", Edges::green};
}

std::string DivisionLook::Percentage(float bonus) {
    const auto tenths = static_cast<int>(std::lround(bonus * 1'000));
    if (tenths == 0) return "0%";
    return Engine::Format(tenths % 10 == 0 ? "+{0}%" : "+{0}.{1}%", tenths / 10, tenths % 10);
}

}  // namespace Game
