#include "game/arcade/CoinType.h"

#include <array>

#include "protocol/reward.pb.h"

namespace Game {

namespace {

struct Kind {
    protos::AwardType award = protos::AWARD_UNKNOWN;
    std::string_view name = "unknown";
    int quantity = 0;
};

constexpr std::array kinds{
    Kind{protos::AWARD_COINS, "coins", 500},
    Kind{protos::AWARD_ARCADE_TOKENS, "bonusCurrency", 1},
    Kind{protos::AWARD_TICKETS, "tickets", 10},
    Kind{protos::AWARD_PRE_LEVEL_ROCKETS, "preLevelRockets", 1},
    Kind{protos::AWARD_PRE_LEVEL_BOMBS, "preLevelBombs", 1},
    Kind{protos::AWARD_PRE_LEVEL_COLOR_BOMBS, "preLevelColorBombs", 1},
    Kind{protos::AWARD_DARTS, "darts", 1},
    Kind{protos::AWARD_WATER_GUNS, "waterGuns", 1},
    Kind{protos::AWARD_MALLETS, "mallets", 1},
    Kind{protos::AWARD_TORNADOES, "tornadoes", 1},
};

Kind KindOf(CoinType type) { return IsKnown(type) ? kinds[static_cast<std::size_t>(type)] : Kind(); }

}  // namespace

bool IsKnown(CoinType type) { return static_cast<std::size_t>(type) < kinds.size(); }
protos::AwardType ConvertCoinIntoAward(CoinType type) { return KindOf(type).award; }
int QuantityOf(CoinType type) { return KindOf(type).quantity; }
std::string_view NameForCoinType(CoinType type) { return KindOf(type).name; }

}  // namespace Game
