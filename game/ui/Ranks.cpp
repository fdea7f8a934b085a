#include "game/ui/Ranks.h"

#include <array>

namespace Game {

bool ShowRank(int rank, Engine::Image& medal, Engine::Label& number) {
    constexpr std::array medals{"things/medal-gold", "things/medal-silver", "things/medal-bronze"};
    const auto index = static_cast<std::size_t>(rank) - 1;
    const bool hasMedal = index < medals.size();
    medal.Object().SetActive(hasMedal);
    if (hasMedal) medal.SetSprite(medals[index]);
    number.SetText(hasMedal ? "" : std::to_string(rank));
    return hasMedal;
}

}  // namespace Game
