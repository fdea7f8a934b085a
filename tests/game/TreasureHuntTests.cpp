/*
 * Puts treasure hunt messages into the TreasureHunt singleton and watches its state, its button
 * and its popups. The fixture keeps one message, told; SetTimes changes just that message, and the
 * hunt learns of it when Take is called. Because the clock is driven by hand, a test decides how
 * close the end is.
 */
#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/ui/Label.h"
#include "game/events/PrizeBalloon.h"
#include "game/events/hunt/TreasureHunt.h"
#include "game/events/hunt/TreasureHuntPopup.h"
#include "game/scenes/BaseScene.h"
#include "game/startup/Startup.h"
#include "game/state/GlobalManager.h"

namespace Game {
namespace {

using std::chrono::seconds;

struct TreasureHuntTest : testing::Test {
    TreasureHuntTest() {
        Engine::Journal::Instance().SetEcho(false);
        // Level 50 is enough for the hunt to open; it is set before Prepare runs.
        runtime.preferences.Set("matchLevel", 50);
        Prepare(runtime);
        told.mutable_details()->set_id("treasure-hunt-733");
        SetTimes(seconds(-60), seconds(60));
        // Each island gives as many coins as the score it asks for, so an amount tells which
        // island it came from.
        for (const int score : {100, 300, 600}) {
            protos::Milestone& island = *told.mutable_details()->add_rewarding_milestones();
            island.set_required_criteria(score);
            island.mutable_reward()->set_type(protos::AWARD_COINS);
            island.mutable_reward()->set_quantity(score);
        }
    }
    // Both times count from the clock's present, so a negative begin means a hunt that has already
    // started.
    void SetTimes(seconds begin, seconds end) {
        const Engine::DateTime now = runtime.clock.UtcNow();
        *told.mutable_details()->mutable_start_time() = Protocol::ToTimestamp(now + begin);
        *told.mutable_details()->mutable_end_time() = Protocol::ToTimestamp(now + end);
    }

    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    protos::TreasureHunt told;
};

TEST_F(TreasureHuntTest, ItTakesPlaceBetweenItsTimes) {
    TreasureHunt& hunt = TreasureHunt::Instance();
    EXPECT_FALSE(hunt.IsOn());
    // The begin itself counts as inside, as the pair 0 and 1 shows.
    for (const auto& [begin, end, isOn] : {std::tuple(-60, 60, true), std::tuple(0, 1, true),
                                           std::tuple(60, 120, false), std::tuple(-60, -1, false)}) {
        SetTimes(seconds(begin), seconds(end));
        hunt.Take(told);
        EXPECT_EQ(hunt.IsOn(), isOn) << begin << ' ' << end;
    }
    // Level 46 is too low, so the right times alone do not open the hunt.
    GlobalManager::Instance().playerData.matchLevel.Set(46);
    SetTimes(seconds(-60), seconds(60));
    hunt.Take(told);
    EXPECT_FALSE(hunt.IsOn()) << "it is still to open";
}

TEST_F(TreasureHuntTest, TreasuresAreThePlayersBeforeTheyAreShownOneByOne) {
    TreasureHunt& hunt = TreasureHunt::Instance();
    // 320 points reach the islands at 100 and 300, not the one at 600.
    told.mutable_player_data()->set_total_score(320);
    protos::TreasureHuntCollectResponse answer;
    *answer.mutable_treasure_hunt() = told;
    for (int island : {0, 1}) *answer.add_rewards() = told.details().rewarding_milestones(island).reward();
    // Find does two things with the answer: it returns both prizes, 100 + 300 = 400 coins, and
    // keeps them for CollectPrize, which hands them out one at a time, the lower island first.
    const ClaimDesk::Prizes treasures = hunt.Find(answer);
    ASSERT_EQ(treasures.size(), 2u);
    EXPECT_EQ(treasures[0].awards.awards(0).quantity() + treasures[1].awards.awards(0).quantity(), 400);
    EXPECT_EQ(treasures[1].name.Text(), hunt.Run() + "-300");
    EXPECT_EQ(hunt.CollectPrize()->total, 100);
    EXPECT_EQ(hunt.CollectPrize()->total, 300);
    EXPECT_FALSE(hunt.HasPrize());
}

TEST_F(TreasureHuntTest, ItsButtonTellsTheEndThatWasToldLast) {
    runtime.world.LoadScene("BusinessScene");
    for (const int left : {5, 2}) {
        // The extra 30 s outlast the second that runs below; without them 5 h would already read
        // 4h 59m.
        SetTimes(seconds(-60), std::chrono::hours(left) + seconds(30));
        TreasureHunt::Instance().Take(told);
        runtime.RunFor(1);
        auto* const label = runtime.world.Find("/Interface/Safe/Left/TreasureHunt/Plate/Label");
        ASSERT_TRUE(label);
        EXPECT_EQ(label->Get<Engine::Label>()->Text(), std::to_string(left) + "h 0m");
    }
}

TEST_F(TreasureHuntTest, ItsPagePromisesNothingOnceItIsOver) {
    runtime.world.LoadScene("BusinessScene");
    runtime.RunFor(1);
    TreasureHunt::Instance().Take(told);
    BaseScene::CurrentScene->OpenPopup<TreasureHuntPopup>("events/TreasureHunt");
    runtime.RunFor(4);
    // The connection breaks, and the answer takes a moment. By the clock as it is now, the end is near.
    TreasureHunt::Instance().Forget();
    runtime.RunFor(1);
    // About 6 s have passed, so this end lies near 11 s. By the first one, at 60 s, the page would
    // still have reason to be open after the wait of 9 s below.
    SetTimes(seconds(-60), seconds(5));
    TreasureHunt::Instance().Take(told);
    auto* const page = runtime.world.FindOfType<TreasureHuntPopup>();
    ASSERT_TRUE(page);
    page->ShowNextTreasure();
    runtime.RunFor(1);
    EXPECT_TRUE(runtime.world.FindOfType<PrizeBalloon>());
    runtime.RunFor(9);
    EXPECT_FALSE(runtime.world.FindOfType<TreasureHuntPopup>());
    EXPECT_FALSE(runtime.world.FindOfType<PrizeBalloon>()) << "it tells of nothing that is left";
}

TEST_F(TreasureHuntTest, WhoFindsATreasureBeforeTheyHaveSeenTheSeaIsToldOfItAfterwards) {
    runtime.world.LoadScene("BusinessScene");
    runtime.RunFor(1);
    TreasureHunt::Instance().Take(told);
    const Engine::Handle<Popup> sea(BaseScene::CurrentScene->OpenPopup<TreasureHuntPopup>(
        "events/TreasureHunt", [](TreasureHuntPopup& opened) { opened.prize = {.total = 100}; }));
    runtime.RunFor(4);
    // A reference to the live list, so top sees each change without asking for the popups again.
    const auto& dialogs = BaseScene::CurrentScene->Popups().CurrentPopups();
    const auto top = [&] { return dialogs.empty() ? "" : dialogs.back()->Object().Name(); };
    ASSERT_EQ(dialogs.size(), 2u) << "nothing lies between the sea and its treasure";
    EXPECT_EQ(top(), "Rewards");
    dialogs.back()->Close();
    runtime.RunFor(2);
    // Closing Rewards also ends the sea below it, which empties the handle, and the introduction
    // takes their place.
    EXPECT_FALSE(sea);
    EXPECT_EQ(top(), "TreasureHuntInfo");
}

}  // namespace
}  // namespace Game
