#include "game/events/arcade/CoinType.h"

#include <array>

#include "protocol/reward.pb.h"
#include "rules/Goods.h"

namespace Game {

namespace {

struct Kind {
    protos::AwardType award = protos::AWARD_UNKNOWN;
    int quantity = 0;
};

constexpr std::array kinds{
    Kind{protos::AWARD_COINS, 500},         Kind{protos::AWARD_ARCADE_TOKENS, 1},
    Kind{protos::AWARD_TICKETS, 10},        Kind{protos::AWARD_PRE_LEVEL_ROCKETS, 1},
    Kind{protos::AWARD_PRE_LEVEL_BOMBS, 1}, Kind{protos::AWARD_PRE_LEVEL_COLOR_BOMBS, 1},
    Kind{protos::AWARD_DARTS, 1},           Kind{protos::AWARD_WATER_GUNS, 1},
    Kind{protos::AWARD_MALLETS, 1},         Kind{protos::AWARD_TORNADOES, 1},
};

Kind KindOf(CoinType type) { return IsKnown(type) ? kinds[static_cast<std::size_t>(type)] : Kind(); }

}  // namespace

bool IsKnown(CoinType type) { return static_cast<std::size_t>(type) < kinds.size(); }
protos::AwardType ConvertCoinIntoAward(CoinType type) { return KindOf(type).award; }
int QuantityOf(CoinType type) { return KindOf(type).quantity; }
std::string_view NameForCoinType(CoinType type) {
    return IsKnown(type) ? Rules::KindOf(ConvertCoinIntoAward(type)).reportKey : "unknown";
}

}  // namespace Game
