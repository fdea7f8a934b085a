/*
 * Turns a coin's kind into an award type by its place in a fixed table.
 */
#include "protocol/routes/ArcadeRoutes.h"

#include <array>

#include "protocol/reward.pb.h"

namespace Rivoze::Server::Routes {

protos::AwardType ArcadeRoutes::AwardTypeFromCoinType(int coinType) {
    // The position is the kind, so an entry put in the middle shifts those after it.
    constexpr std::array awards{
        protos::AWARD_COINS,           protos::AWARD_ARCADE_TOKENS,
        protos::AWARD_TICKETS,         protos::AWARD_PRE_LEVEL_ROCKETS,
        protos::AWARD_PRE_LEVEL_BOMBS, protos::AWARD_PRE_LEVEL_COLOR_BOMBS,
        protos::AWARD_DARTS,           protos::AWARD_WATER_GUNS,
        protos::AWARD_MALLETS,         protos::AWARD_TORNADOES,
    };
    // A negative kind becomes a huge unsigned value, so one comparison covers both ends: 3 gives
    // AWARD_PRE_LEVEL_ROCKETS, while -1 and 10 give AWARD_COINS.
    const auto place = static_cast<std::size_t>(coinType);
    return place < awards.size() ? awards[place] : protos::AWARD_COINS;
}

}  // namespace Rivoze::Server::Routes
