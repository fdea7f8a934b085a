/*
 * Translates kinds of awards to the text that tables and analytics use, and back. Both directions
 * search the same list, so a listed kind survives the way to text and back, and a changed spelling
 * changes what is written and what is read alike. Chest sizes are only read.
 */
#include "rules/AwardNames.h"

#include <utility>

#include "protocol/reward.pb.h"

namespace Rules {

namespace {

// Two spell "Pre" twice: whoever reads them knows them so.
constexpr std::pair<protos::AwardType, std::string_view> names[] = {
    {protos::AWARD_TICKETS, "Tickets"},
    {protos::AWARD_COINS, "Coins"},
    {protos::AWARD_DARTS, "Darts"},
    {protos::AWARD_WATER_GUNS, "WaterGuns"},
    {protos::AWARD_MALLETS, "Mallets"},
    {protos::AWARD_TORNADOES, "Tornadoes"},
    {protos::AWARD_PRE_LEVEL_ROCKETS, "PreLevelRockets"},
    {protos::AWARD_PRE_LEVEL_BOMBS, "PreLevelBombs"},
    {protos::AWARD_PRE_LEVEL_COLOR_BOMBS, "PreLevelColorbombs"},
    {protos::AWARD_ARCADE_TOKENS, "ArcadeTokens"},
    {protos::AWARD_15_TIMED_PRE_LEVEL_ROCKETS, "Timed15minPreLevelRockets"},
    {protos::AWARD_15_TIMED_PRE_LEVEL_BOMBS, "Timed15minPreLevelBombs"},
    {protos::AWARD_15_TIMED_PRE_LEVEL_COLOR_BOMBS, "Timed15minPrePreLevelColorbombs"},
    {protos::AWARD_30_TIMED_PRE_LEVEL_ROCKETS, "Timed30minPreLevelRockets"},
    {protos::AWARD_30_TIMED_PRE_LEVEL_BOMBS, "Timed30minPreLevelBombs"},
    {protos::AWARD_30_TIMED_PRE_LEVEL_COLOR_BOMBS, "Timed30minPrePreLevelColorbombs"},
    {protos::AWARD_CHEST, "Chest"},
};

}  // namespace

// The view points at a string literal, so it stays valid after the call.
std::string_view AwardTypeToString(protos::AwardType awardType) {
    for (const auto& [type, name] : names) {
        if (type == awardType) return name;
    }
    return "Unknown";
}

// The whole name must match, with its case: "coins" gives AWARD_UNKNOWN. So does "Unknown", which
// no entry spells.
protos::AwardType GetRewardType(std::string_view wanted) {
    for (const auto& [type, name] : names) {
        if (name == wanted) return type;
    }
    return protos::AWARD_UNKNOWN;
}

// Takes the bare size, such as "Small", not the name of an award.
protos::ChestType GetChestType(std::string_view size) {
    if (size == "Small") return protos::CHEST_SMALL;
    if (size == "Medium") return protos::CHEST_MEDIUM;
    if (size == "Large") return protos::CHEST_LARGE;
    return protos::CHEST_UNKNOWN;
}

}  // namespace Rules
