#include "rules/Goods.h"

#include <utility>

#include "protocol/inventory.pb.h"
#include "protocol/pre_level_power_up.pb.h"
#include "protocol/reward.pb.h"

namespace Rules {

namespace {

constexpr std::pair<protos::AwardType, protos::InventoryItemId> boosters[] = {
    {protos::AWARD_DARTS, protos::INVENTORY_DART},
    {protos::AWARD_WATER_GUNS, protos::INVENTORY_WATER_GUN},
    {protos::AWARD_MALLETS, protos::INVENTORY_MALLET},
    {protos::AWARD_TORNADOES, protos::INVENTORY_TORNADO},
};
constexpr std::pair<protos::AwardType, protos::PreLevelPowerUpType> powerUps[] = {
    {protos::AWARD_PRE_LEVEL_ROCKETS, protos::PreLevelPowerUpType_ROCKET},
    {protos::AWARD_PRE_LEVEL_BOMBS, protos::PreLevelPowerUpType_BOMB},
    {protos::AWARD_PRE_LEVEL_COLOR_BOMBS, protos::PreLevelPowerUpType_COLOR_BOMB},
};

template <class Kind>
Kind KindOf(const auto& table, protos::AwardType wanted) {
    for (const auto& [award, kind] : table) {
        if (award == wanted) return kind;
    }
    return Kind();
}
protos::AwardType Back(const auto& table, auto wanted) {
    for (const auto& [award, kind] : table) {
        if (kind == wanted) return award;
    }
    return protos::AWARD_UNKNOWN;
}

}  // namespace

protos::InventoryItemId BoosterOf(protos::AwardType award) {
    return KindOf<protos::InventoryItemId>(boosters, award);
}
protos::PreLevelPowerUpType PowerUpOf(protos::AwardType award) {
    return KindOf<protos::PreLevelPowerUpType>(powerUps, award);
}
protos::AwardType AwardOf(protos::InventoryItemId booster) { return Back(boosters, booster); }
protos::AwardType AwardOf(protos::PreLevelPowerUpType powerUp) { return Back(powerUps, powerUp); }

}  // namespace Rules
