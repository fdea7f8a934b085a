#pragma once

#include <span>
#include <string_view>

namespace protos {
enum AwardType : int;
enum ChestType : int;
enum InventoryItemId : int;
enum PreLevelPowerUpType : int;
}  // namespace protos

namespace Rules {

// A kind of what levels, events and the shop pay in. All that goes by the kind alone stands here, once.
struct GoodsKind {
    protos::AwardType award{};
    // "Darts", as most tables, configurations and events for analytics write it. Some write "Dart".
    std::string_view name = "Unknown", otherName;
    // Under which events for analytics count it: "darts".
    std::string_view reportKey;
    // The text that names it to players.
    std::string_view nameKey;
    // Of one, and of many.
    std::string_view picture, heap;

    // A booster or a power-up, as requests to the game server name it.
    protos::InventoryItemId booster{};
    protos::PreLevelPowerUpType powerUp{};
    // Instead of pieces, a time in which the power-up costs nothing.
    int freeMinutes = 0;
};

std::span<const GoodsKind> AllGoods();
// One that isn't known has the name "Unknown", and nothing else.
const GoodsKind& KindOf(protos::AwardType award);

inline std::string_view AwardTypeToString(protos::AwardType award) { return KindOf(award).name; }
// By any of its names, also by the one in messages: "AWARD_DARTS". AWARD_UNKNOWN if it has none such.
protos::AwardType GetRewardType(std::string_view name);

inline protos::InventoryItemId BoosterOf(protos::AwardType award) { return KindOf(award).booster; }
inline protos::PreLevelPowerUpType PowerUpOf(protos::AwardType award) { return KindOf(award).powerUp; }
protos::AwardType AwardOf(protos::InventoryItemId booster);
protos::AwardType AwardOf(protos::PreLevelPowerUpType powerUp);

// --- Chests

struct ChestLook {
    protos::ChestType type{};
    std::string_view name;
    std::string_view closed, open;
};

// One that isn't known looks like most.
const ChestLook& LookOf(protos::ChestType type);
protos::ChestType GetChestType(std::string_view name);

}  // namespace Rules
