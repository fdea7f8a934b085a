#include "game/events/arcade/CoinType.h"

#include "game/state/GlobalManager.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/ArcadeRoutes.h"
#include "rules/Goods.h"

namespace Game {

namespace {

constexpr CoinType last = CoinType::Tornado;

}  // namespace

bool IsKnown(CoinType type) { return type >= CoinType::GoldenCoin && type <= last; }
protos::AwardType ConvertCoinIntoAward(CoinType type) {
    using Rivoze::Server::Routes::ArcadeRoutes;
    return IsKnown(type) ? ArcadeRoutes::AwardTypeFromCoinType(static_cast<int>(type))
                         : protos::AWARD_UNKNOWN;
}
int QuantityOf(CoinType type) {
    const GlobalManager& game = GlobalManager::Instance();
    switch (type) {
        case CoinType::GoldenCoin: return game.StarTrail().GetMatch3CoinsBaseReward() / 2;
        case CoinType::Ticket: return game.entryFee.GetBaseEntryFee() / 2;
        default: return IsKnown(type) ? 1 : 0;
    }
}
std::string_view NameForCoinType(CoinType type) {
    return IsKnown(type) ? Rules::KindOf(ConvertCoinIntoAward(type)).reportKey : "unknown";
}

}  // namespace Game
