#include <gtest/gtest.h>

#include "game/server/RaidGameData.h"
#include "protocol/raid.pb.h"

namespace Game {
namespace {

protos::RaidResponse Answer(std::vector<std::int64_t> prizes, std::vector<int> cards, std::int64_t reward) {
    protos::RaidResponse answer;
    answer.set_reward(reward);
    for (const std::int64_t prize : prizes) answer.add_possible_prizes(prize);
    for (const int card : cards) answer.add_prize_cards(static_cast<protos::RaidChestType>(card));
    return answer;
}

TEST(RaidTest, TheServersRaidIsPlayedAsItWasDecided) {
    protos::RaidResponse answer = Answer({900, 600, 300}, {2, 1, 2, 2}, 600);
    answer.set_new_raid_bin_amount(4);
    answer.set_new_raid_bin_size(50);
    answer.mutable_next_target()->mutable_victim()->set_name("Ada");
    const auto game = RaidGameData::From(answer, {.name = "Mia"});
    ASSERT_TRUE(game);
    EXPECT_EQ(game->Reward(), 600);
    EXPECT_EQ(game->prizes.cards, (std::vector{2, 1, 2, 2}));
    EXPECT_EQ(game->raidBinLevelAfterRaid, 4);
    EXPECT_EQ(game->raidBinSizeAfterRaid, 50);
    EXPECT_EQ(game->victim.name, "Mia");
    EXPECT_EQ(game->nextVictim->name, "Ada");
}

TEST(RaidTest, WhatCantBePlayedOrPaysSomethingElseIsRefused) {
    const protos::RaidResponse refused[] = {
        {},
        Answer({900, 600, 300}, {}, 0),
        Answer({900, 600}, {1, 1, 1}, 900),
        Answer({900, 600, 300}, {1, 4, 1, 1}, 900),
        Answer({900, 600, 300}, {1, 0, 1, 1}, 900),
        Answer({900, 600, 300}, std::vector(13, 1), 900),
        Answer({std::int64_t{1} << 40, 600, 300}, {1, 1, 1}, 0),
        Answer({900, 600, 300}, {1, 1, 1}, 300),
    };
    for (const protos::RaidResponse& answer : refused)
        EXPECT_FALSE(RaidGameData::From(answer, {})) << answer.ShortDebugString();
}

}  // namespace
}  // namespace Game
