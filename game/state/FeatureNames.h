#pragma once

#include <string_view>

namespace Game {

// Parts of the game that open one after the other, as configurations and stored values name them.
struct FeatureNames {
    static constexpr auto Shield = "shield";
    static constexpr auto Attack = "attack";
    static constexpr auto Raid = "raid";
    static constexpr auto Arcade = "arcade";
    static constexpr auto Streak = "fire_streak";
    static constexpr auto PreLevelPowerUps = "pre_level_powerups";
    static constexpr auto Dart = "dart";
    static constexpr auto SquirtGun = "squirt_gun";
    static constexpr auto Mallet = "mallet";
    static constexpr auto Twister = "twister";
    static constexpr auto Leagues = "league";
    static constexpr auto Tournament = "tournament";
    static constexpr auto DropZone = "drop_zone";
    static constexpr auto PopcornParty = "meter_fill";
    static constexpr auto TreasureHunt = "treasure_hunt";
    static constexpr auto DailyTasks = "daily_tasks";
    static constexpr auto RewardsCalendar = "rewards_calendar";
    static constexpr auto SeasonPass = "battle_pass";
    static constexpr auto RateUs = "rate_us";
    // Starter packs and the popcorn sale.
    static constexpr auto Offers = "offers";

    // Without servers these never open.
    static constexpr bool NeedsServers(std::string_view feature) {
        return feature == Leagues || feature == DailyTasks || feature == SeasonPass;
    }
};

}  // namespace Game
