/*
 * Plays levels against a game server and reads from the answers how far the player's meter has
 * filled. The fixture starts the player and raises their level before it begins the event, so each
 * test opens with an event that the player has not entered. Asking for the active event or
 * starting again enters them, and wins from then on count until another event takes its place or
 * its time runs out.
 */
#include "backend/game/Orders.h"
#include "protocol/meter_fill.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/MeterFillRoutes.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

struct PopcornPartyTest : GameServerTest {
    PopcornPartyTest() {
        ann.Start();
        Change("ann", [](GamePlayer& player) { player.matchLevel = 40; });
        LetBegin("meter-fill");
    }

    // ASSERT_EQ returns from the function around it, which a constructor doesn't allow, so it
    // needs a void method of its own. A failure ends this method and not the test.
    void LetBegin(const std::string& event) { ASSERT_EQ(Obey(server, "event " + event), R"({"ok":true})"); }
    // With 7 of each kind but the one that is told of.
    protos::Match3FinishResponse Play(protos::MeterFillEventType kind, int pieces,
                                      protos::Match3Result result = protos::MATCH3_WIN) {
        protos::Match3FinishRequest end = TestGame::End(result);
        protos::UsedPowerUpsData& fired = *end.mutable_used_power_ups();
        // The 7s would show if the wrong kind were counted: for 3 rockets the other three counts
        // are 7, and a total of 3 proves that rockets alone went in.
        fired.set_rocket(kind == protos::METER_FILL_EVENT_TYPE_ROCKETS ? pieces : 7);
        fired.set_bomb(kind == protos::METER_FILL_EVENT_TYPE_BOMBS ? pieces : 7);
        fired.set_color_bomb(kind == protos::METER_FILL_EVENT_TYPE_COLOR_BOMBS ? pieces : 7);
        fired.set_winged_bomb(kind == protos::METER_FILL_EVENT_TYPE_WINGED_BOMB ? pieces : 7);
        // The level begins here, so whoever hasn't entered the event before this call gets no
        // meter data when it ends.
        ann.StartLevel();
        return ann.Ask(Match3Routes::Finish, end);
    }

    TestGame ann{server, "ann"};
};

TEST_F(PopcornPartyTest, EachTimeAnotherPieceFillsTheMachine) {
    std::set<protos::MeterFillEventType> seen;
    // Four rounds for the four kinds that Play knows. insert tells false for a kind that has been
    // there, so none may come twice.
    for (int time = 0; time < 4; ++time) {
        const protos::MeterFillEvent event = ann.Ask(MeterFillRoutes::GetActiveEvent);
        EXPECT_TRUE(seen.insert(event.type()).second);
        EXPECT_EQ(Play(event.type(), 3).meter_fill_data().current_total_amount(), 3);
        // A lost level adds nothing, however many pieces were used: the 3 from the win stay.
        EXPECT_EQ(Play(event.type(), 30, protos::MATCH3_LOSE).meter_fill_data().current_total_amount(), 3);
        LetBegin("meter-fill");
    }
}

TEST_F(PopcornPartyTest, ItCountsFromTheMomentThatThePlayerEntersToTheEnd) {
    const auto kind = protos::METER_FILL_EVENT_TYPE_ROCKETS;
    EXPECT_FALSE(Play(kind, 5).has_meter_fill_data()) << "nobody enters in the middle of a level";
    const protos::StartupResponse start = ann.Start();
    const auto& milestones = start.meter_fill_event().milestones();
    ASSERT_EQ(milestones.size(), 5);
    EXPECT_GT(start.meter_fill_event().end_time().seconds(), clock.UtcNow().UnixSeconds());
    EXPECT_EQ(start.player_data().meter_fill().current_total_amount(), 0);

    // One piece short of the first milestone, then the missing one. If it needed 20, then 19 would
    // leave the index at 0 and one more would make it 1.
    const auto first = static_cast<int>(milestones[0].total_amount_needed());
    EXPECT_EQ(Play(start.meter_fill_event().type(), first - 1).meter_fill_data().current_milestone_index(),
              0);
    EXPECT_EQ(Play(start.meter_fill_event().type(), 1).meter_fill_data().current_milestone_index(), 1);
    EXPECT_EQ(ann.Ask(MeterFillRoutes::Get).current_total_amount(), first);

    // Another event ends this one, but the player's total still has to come with the next start.
    LetBegin("drop-zone");
    EXPECT_EQ(ann.Start().player_data().meter_fill().current_total_amount(), first)
        << "the answer to the last win may be lost";
    EXPECT_FALSE(Play(kind, 5).has_meter_fill_data()) << "it has ended";
    EXPECT_FALSE(ann.Start().has_meter_fill_event()) << "an empty one would count as running";
}

TEST_F(PopcornPartyTest, FullIsFull) {
    const protos::MeterFillEvent event = ann.Ask(MeterFillRoutes::GetActiveEvent);
    // The amounts are counted from the beginning of the event, so the last one is what the whole
    // meter holds.
    const auto most = event.milestones().rbegin()->total_amount_needed();
    protos::PlayerMeterFillData data;
    // Without the bound of 40 levels, a meter that never fills would keep the test running for
    // good.
    for (int level = 0; level < 40 && !data.is_meter_full(); ++level)
        data = Play(event.type(), 60).meter_fill_data();
    EXPECT_TRUE(data.is_meter_full());
    EXPECT_EQ(data.current_total_amount(), most);
    // A full meter's index is one past the last milestone, so it can't be used to look one up.
    EXPECT_EQ(data.current_milestone_index(), event.milestones_size());
    EXPECT_EQ(Play(event.type(), 60).meter_fill_data().current_total_amount(), most);
    // The answer may have been lost.
    EXPECT_TRUE(ann.Start().player_data().meter_fill().is_meter_full());
}

TEST_F(PopcornPartyTest, DevelopersEndItEarlyOrBeginAnother) {
    const protos::MeterFillEvent first = ann.Ask(MeterFillRoutes::GetActiveEvent);
    protos::SingleInt64 aMinute;
    aMinute.set_value(60);
    ann.Ask(MeterFillRoutes::EndEventInSeconds, aMinute);
    EXPECT_EQ(ann.Ask(MeterFillRoutes::GetActiveEvent).end_time().seconds(),
              clock.UtcNow().UnixSeconds() + 60);
    clock.Sleep(std::chrono::minutes(2));
    // An event that is over is told by an empty id.
    EXPECT_TRUE(ann.Ask(MeterFillRoutes::GetActiveEvent).id().empty());

    ann.Ask(MeterFillRoutes::CreateMore);
    const protos::MeterFillEvent next = ann.Start().meter_fill_event();
    EXPECT_FALSE(next.id().empty());
    EXPECT_NE(next.id(), first.id());
    EXPECT_EQ(Play(next.type(), 3).meter_fill_data().current_total_amount(), 3);
}

}  // namespace
}  // namespace Backend
