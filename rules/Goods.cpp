/*
 * Holds what is known of each kind of goods in one constant table, and the looks of chests in a
 * second, and answers lookups in them by award, name, booster, power-up or chest type. The
 * searches run from the front and stop at the first match, so the order of entries is part of the
 * result. A lookup that finds nothing returns an unknown value or a stock look instead of failing.
 * Nothing here changes at run time, so the references and views handed out stay valid.
 */
#include "rules/Goods.h"

#include <algorithm>
#include <array>

#include "protocol/inventory.pb.h"
#include "protocol/pre_level_power_up.pb.h"
#include "protocol/reward.pb.h"

namespace Rules {

namespace {

// The five strings at the end share one type, so the compiler won't notice two that are swapped.
// otherName is the singular, which GetRewardType accepts as well: "Dart" and "Darts" both give
// AWARD_DARTS.
constexpr GoodsKind Booster(protos::AwardType award, protos::InventoryItemId item, std::string_view name,
                            std::string_view otherName, std::string_view reportKey, std::string_view nameKey,
                            std::string_view picture) {
    return {.award = award,
            .name = name,
            .otherName = otherName,
            .reportKey = reportKey,
            .nameKey = nameKey,
            .picture = picture,
            .booster = item};
}

constexpr auto rocket = protos::PreLevelPowerUpType_ROCKET;
constexpr auto tnt = protos::PreLevelPowerUpType_BOMB;
constexpr auto colorOrb = protos::PreLevelPowerUpType_COLOR_BOMB;

// freeMinutes is 0 for the kinds without a time limit in their name, and 15 or 30 for the timed
// ones.
constexpr GoodsKind PowerUp(protos::AwardType award, protos::PreLevelPowerUpType powerUp,
                            std::string_view name, std::string_view reportKey = {}, int freeMinutes = 0) {
    GoodsKind kind{.award = award, .name = name, .reportKey = reportKey};
    // Whatever is neither rocket nor tnt gets the color orb's name, and its picture below; a new
    // power-up needs a branch in both.
    kind.nameKey = powerUp == rocket ? "firework" : powerUp == tnt ? "tnt" : "color_orb";
    kind.picture = powerUp == rocket ? "things/rocket" : powerUp == tnt ? "things/tnt" : "things/color-orb";
    // Differs from the name in the table only by its capital B. The timed kinds have no such
    // second spelling.
    if (powerUp == colorOrb && freeMinutes == 0) kind.otherName = "PreLevelColorBombs";
    kind.powerUp = powerUp;
    kind.freeMinutes = freeMinutes;
    return kind;
}

// Three entries share each power-up, and the one without a time limit must stay ahead of the timed
// ones: AwardOf(rocket) returns the first, AWARD_PRE_LEVEL_ROCKETS. An award should have one
// entry, since KindOf would never reach a second.
constexpr std::array goods{
    GoodsKind{.award = protos::AWARD_TICKETS,
              .name = "Tickets",
              .reportKey = "tickets",
              .nameKey = "tickets",
              .picture = "ui/ticket",
              .heap = "ui/ticket-stack"},
    GoodsKind{.award = protos::AWARD_COINS,
              .name = "Coins",
              .reportKey = "coins",
              .nameKey = "coins",
              .picture = "ui/coin",
              .heap = "ui/coin-stack"},
    Booster(protos::AWARD_DARTS, protos::INVENTORY_DART, "Darts", "Dart", "darts", "dart_booster_name",
            "things/dart"),
    Booster(protos::AWARD_WATER_GUNS, protos::INVENTORY_WATER_GUN, "WaterGuns", "WaterGun", "waterGuns",
            "squirt_gun_booster_name", "things/water-gun"),
    Booster(protos::AWARD_MALLETS, protos::INVENTORY_MALLET, "Mallets", "Mallet", "mallets",
            "mallet_booster_name", "things/mallet"),
    Booster(protos::AWARD_TORNADOES, protos::INVENTORY_TORNADO, "Tornadoes", "Tornado", "tornadoes",
            "tornado_booster_name", "things/tornado"),
    PowerUp(protos::AWARD_PRE_LEVEL_ROCKETS, rocket, "PreLevelRockets", "preLevelRockets"),
    PowerUp(protos::AWARD_PRE_LEVEL_BOMBS, tnt, "PreLevelBombs", "preLevelBombs"),
    PowerUp(protos::AWARD_PRE_LEVEL_COLOR_BOMBS, colorOrb, "PreLevelColorbombs", "preLevelColorBombs"),
    GoodsKind{.award = protos::AWARD_ARCADE_TOKENS,
              .name = "ArcadeTokens",
              .reportKey = "bonusCurrency",
              .nameKey = "arcade_tokens",
              .picture = "things/arcade-token"},
    // Two spell "Pre" twice: whoever reads them knows them so.
    PowerUp(protos::AWARD_15_TIMED_PRE_LEVEL_ROCKETS, rocket, "Timed15minPreLevelRockets", "15minRockets",
            15),
    PowerUp(protos::AWARD_15_TIMED_PRE_LEVEL_BOMBS, tnt, "Timed15minPreLevelBombs", "15minBombs", 15),
    PowerUp(protos::AWARD_15_TIMED_PRE_LEVEL_COLOR_BOMBS, colorOrb, "Timed15minPrePreLevelColorbombs",
            "15minColorBombs", 15),
    PowerUp(protos::AWARD_30_TIMED_PRE_LEVEL_ROCKETS, rocket, "Timed30minPreLevelRockets", "30minRockets",
            30),
    PowerUp(protos::AWARD_30_TIMED_PRE_LEVEL_BOMBS, tnt, "Timed30minPreLevelBombs", "30minBombs", 30),
    PowerUp(protos::AWARD_30_TIMED_PRE_LEVEL_COLOR_BOMBS, colorOrb, "Timed30minPrePreLevelColorbombs",
            "30minColorBombs", 30),
    GoodsKind{
        .award = protos::AWARD_CHEST, .name = "Chest", .nameKey = "chest", .picture = "things/chest-medium"},
    // Sections' chests name these as they do others.
    GoodsKind{.award = protos::AWARD_LEAGUE_POINTS,
              .otherName = "LeaguePoints",
              .reportKey = "LeaguePoints",
              .picture = "things/league-points"},
    // These have no name but the one in messages.
    GoodsKind{.award = protos::AWARD_BATTLE_PASS, .nameKey = "battle_pass", .picture = "things/battle-pass"},
    GoodsKind{.award = protos::AWARD_DAILY_TASKS_GREEN_MARK, .picture = "things/task-mark"},
};

// Wrapped presents have no look of their own once they are open.
constexpr std::array chests{
    ChestLook{protos::CHEST_SMALL, "Small", "things/chest-small", "things/chest-small-open"},
    ChestLook{protos::CHEST_MEDIUM, "Medium", "things/chest-medium", "things/chest-medium-open"},
    ChestLook{protos::CHEST_LARGE, "Large", "things/chest-large", "things/chest-large-open"},
    ChestLook{protos::CHEST_GRAND_PRIZE, "", "things/chest-grand-prize", "things/chest-grand-prize-open"},
    ChestLook{protos::CHEST_GIFT_BOX_1, "", "things/gift-box-1", "things/gift-box-1"},
    ChestLook{protos::CHEST_GIFT_BOX_2, "", "things/gift-box-2", "things/gift-box-2"},
    ChestLook{protos::CHEST_GIFT_BOX_3, "", "things/gift-box-3", "things/gift-box-3"},
    ChestLook{protos::CHEST_GIFT_BOX_4, "", "things/gift-box-4", "things/gift-box-4"},
    ChestLook{protos::CHEST_GIFT_BOX_5, "", "things/gift-box-5", "things/gift-box-5"},
};

// The member serves as the projection of the search, so one function covers boosters and
// power-ups.
protos::AwardType FirstWith(auto member, auto wanted) {
    const auto kind = std::ranges::find(goods, wanted, member);
    return kind == goods.end() ? protos::AWARD_UNKNOWN : kind->award;
}

}  // namespace

std::span<const GoodsKind> AllGoods() { return goods; }

const GoodsKind& KindOf(protos::AwardType award) {
    // Static, because the function returns a reference to it.
    static constexpr GoodsKind unknown;
    const auto kind = std::ranges::find(goods, award, &GoodsKind::award);
    return kind == goods.end() ? unknown : *kind;
}

protos::AwardType GetRewardType(std::string_view name) {
    for (const GoodsKind& kind : goods) {
        // An empty otherName means that there is none, and mustn't match an empty name.
        const bool isKnownByName = !kind.otherName.empty() && name == kind.otherName;
        // Kinds such as AWARD_LEAGUE_POINTS set no name and keep the default one. Without the
        // second test, asking for that default would return the first of them.
        if (isKnownByName || (name == kind.name && name != GoodsKind().name)) return kind.award;
    }
    protos::AwardType award = protos::AWARD_UNKNOWN;
    // Takes the names of the protobuf enum, which is how AWARD_BATTLE_PASS can be found. A failed
    // parse leaves award as it was, so the result is then AWARD_UNKNOWN.
    protos::AwardType_Parse(std::string(name), &award);
    return award;
}

// Unspecified is turned away before the search, because entries such as tickets set no booster and
// must not be taken for a match.
protos::AwardType AwardOf(protos::InventoryItemId booster) {
    return booster == protos::INVENTORY_UNSPECIFIED ? protos::AWARD_UNKNOWN
                                                    : FirstWith(&GoodsKind::booster, booster);
}
// The enum's zero value means no power-up here, and is kept out of the search in the same way.
protos::AwardType AwardOf(protos::PreLevelPowerUpType powerUp) {
    return powerUp == protos::PreLevelPowerUpType() ? protos::AWARD_UNKNOWN
                                                    : FirstWith(&GoodsKind::powerUp, powerUp);
}

const ChestLook& LookOf(protos::ChestType type) {
    const auto look = std::ranges::find(chests, type, &ChestLook::type);
    // Place 1 is the medium chest, whose closed picture the entry for AWARD_CHEST shows too.
    // Reordering the list changes this fallback.
    return look == chests.end() ? chests[1] : *look;
}

protos::ChestType GetChestType(std::string_view name) {
    const auto look = std::ranges::find(chests, name, &ChestLook::name);
    // The grand prize and the gift boxes have empty names, so without the first test an empty name
    // would give CHEST_GRAND_PRIZE.
    return name.empty() || look == chests.end() ? protos::CHEST_UNKNOWN : look->type;
}

}  // namespace Rules
