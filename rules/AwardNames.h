#pragma once

#include <string_view>

namespace protos {
enum AwardType : int;
enum ChestType : int;
}  // namespace protos

namespace Rules {

// "Coins" or "Timed15minPreLevelRockets", as tables, configurations and analytics write kinds of awards, and
// back. Other kinds are "Unknown".
std::string_view AwardTypeToString(protos::AwardType awardType);
protos::AwardType GetRewardType(std::string_view name);
protos::ChestType GetChestType(std::string_view size);

}  // namespace Rules
