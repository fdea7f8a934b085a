/*
 * Checks that a raid decided by the server is taken over unchanged or refused as a whole, and that
 * the raid scene can show it. The first tests turn protocol messages into RaidGameData without a
 * running game. The others need a prepared runtime with the real content, and play a prize card
 * through two rounds and start the scene with a local rival.
 */
#include <gtest/gtest.h>

#include "engine/frame/Runtime.h"
#include "game/raid/RaidMinigameController.h"
#include "game/server/RaidGameData.h"
#include "game/startup/Startup.h"
#include "protocol/raid.pb.h"

namespace Game {
namespace {

// Casts the card numbers unchecked, so a test can also send values that stand for no prize.
protos::RaidResponse Answer(std::vector<std::int64_t> prizes, std::vector<int> cards, std::int64_t reward) {
    protos::RaidResponse answer;
    answer.set_reward(reward);
    for (const std::int64_t prize : prizes) answer.add_possible_prizes(prize);
    for (const int card : cards) answer.add_prize_cards(static_cast<protos::RaidChestType>(card));
    return answer;
}

TEST(RaidTest, TheServersRaidIsPlayedAsItWasDecided) {
    // Cards count the prizes from 1: type 2 is the second prize, 600. It turns up three times,
    // which agrees with the reward of 600.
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
    EXPECT_EQ(game->rival.name, "Mia");
    EXPECT_EQ(game->nextRival->name, "Ada");
}

TEST(RaidTest, WhatCantBePlayedOrPaysSomethingElseIsRefused) {
    // In order: an empty answer, no cards, two prizes instead of three, card 4 and card 0 outside
    // 1 to 3, thirteen cards, a prize too large for 32 bits, and three cards worth 900 against a
    // reward of 300. Cut to 32 bits, 2^40 would be 0 and seem to match its reward of 0.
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

class RaidSceneTest : public testing::Test {
protected:
    RaidSceneTest() { Prepare(runtime); }

    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
};

TEST_F(RaidSceneTest, ACardCanBeDealtAgain) {
    auto& card = *runtime.templates.Make("raid/Card").Get<RaidPrizeButtonController>();
    Engine::SceneObject& shape = *card.Object().Find("Card");
    // Noted before the first deal, since a round may raise the card and the next one must start
    // from the same order.
    const int order = shape.Get<Engine::Canvas>()->order;
    card.Initialize("things/card-horse");
    card.Deal();
    runtime.RunFor(0.5);
    card.AnimateBackFace();
    // Short enough that the card is still shaking when Reveal turns it, so the shake has to be
    // ended and its rotation undone.
    runtime.RunFor(0.1);
    card.Reveal("things/crown");
    runtime.RunFor(0.5);
    EXPECT_FALSE(shape.Find("Back")->IsActive());
    EXPECT_EQ(shape.LocalRotation(), Engine::Quaternion()) << "it was shaking when it was turned";
    EXPECT_EQ(shape.LocalScale(), Engine::Vec3(1, 1, 1));
    card.ShowWin({1, 1, 1, 1});
    runtime.RunFor(0.5);
    EXPECT_TRUE(shape.Find("Glow")->IsActive());

    card.ReInit();
    card.PrepareInterfaceForGame();
    card.Deal();
    runtime.RunFor(0.5);
    EXPECT_TRUE(shape.Find("Back")->IsActive());
    EXPECT_FALSE(shape.Find("Glow")->IsActive());
    EXPECT_EQ(shape.Get<Engine::Canvas>()->order, order);
    EXPECT_FALSE(card.IsRevealed());
}

TEST_F(RaidSceneTest, SomebodyOfTheScenesOwnCanStandForWhoeverIsRaided) {
    runtime.EnterScene("RaidScene");
    // The cast to a reference throws if the scene has a different controller, which fails the test
    // at once instead of going on with null.
    dynamic_cast<RaidMinigameController&>(*BaseScene::CurrentScene).LoadLocalDevMode();
    Engine::SceneObject& title = *runtime.world.Find("/Interface/Safe/Top/Ribbon/Title");
    EXPECT_NE(title.Get<Engine::Label>()->Text().find("Victoria"), std::string::npos);
}

}  // namespace
}  // namespace Game
