#include "game/events/league/DivisionLook.h"

#include "engine/core/NumberFormat.h"
#include "game/ui/Edges.h"
#include "localization/Localization.h"
#include "protocol/league.pb.h"

namespace Game {

DivisionLook DivisionLook::Of(protos::LeagueDivision division) {
    if (division >= protos::LEAGUE_DIVISION_CHAMPION) return {"ui/card-red", Edges::red};
    if (division >= protos::LEAGUE_DIVISION_PRO_1) return {"ui/card-purple", Edges::purple};
    if (division >= protos::LEAGUE_DIVISION_INTERMEDIATE_1) return {"ui/card-blue", Edges::blue};
    return {"ui/card-green", Edges::green};
}

std::string DivisionLook::Percentage(float bonus) {
    const std::string& language = Vuderaz::Localization::Localization::Instance().GetSelectedLanguageId();
    const std::string percents = Engine::FormatNumber(bonus * 100, "0.#", language);
    return percents == "0" ? "0%" : '+' + percents + '%';
}

}  // namespace Game
