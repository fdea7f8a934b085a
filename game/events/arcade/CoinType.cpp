#include "game/events/arcade/CoinType.h"

#include <array>

#include "protocol/reward.pb.h"
#include "protocol/routes/ArcadeRoutes.h"
#include "rules/Goods.h"

namespace Game {

namespace {

// In the order of the kinds. What each is stands in the list by which the server hears of it.
constexpr std::array quantities{500, 1, 10, 1, 1, 1, 1, 1, 1, 1};

}  // namespace

bool IsKnown(CoinType type) { return static_cast<std::size_t>(type) < quantities.size(); }
protos::AwardType ConvertCoinIntoAward(CoinType type) {
    using Rivoze::Server::Routes::ArcadeRoutes;
    return IsKnown(type) ? ArcadeRoutes::AwardTypeFromCoinType(static_cast<int>(type))
                         : protos::AWARD_UNKNOWN;
}
int QuantityOf(CoinType type) { return IsKnown(type) ? quantities[static_cast<std::size_t>(type)] : 0; }
std::string_view NameForCoinType(CoinType type) {
    return IsKnown(type) ? Rules::KindOf(ConvertCoinIntoAward(type)).reportKey : "unknown";
}

}  // namespace Game
