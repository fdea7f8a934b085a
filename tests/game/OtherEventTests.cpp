#include <google/protobuf/message.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Journal.h"
#include "engine/core/Random.h"
#include "engine/data/Json.h"
#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"
#include "game/events/LiveEvents.h"
#include "game/events/hunt/TreasureHunt.h"
#include "game/events/league/DivisionLook.h"
#include "game/events/league/LeaguesManager.h"
#include "game/events/league/LeaguesMockupData.h"
#include "game/events/mockup/MadeUpEvents.h"
#include "game/events/popcorn/PopcornParty.h"
#include "game/events/season/SeasonPass.h"
#include "game/events/tasks/DailyTasksMockup.h"
#include "game/events/tasks/TaskRow.h"
#include "game/park/gains/Gains.h"
#include "game/startup/Startup.h"
#include "game/state/Lessons.h"
#include "localization/Localization.h"
#include "protocol/match3.pb.h"
#include "protocol/startup.pb.h"

namespace Game {
namespace {

// At home, with a server whose events hold what ours never do.
class OtherEventTest : public testing::Test {
protected:
    OtherEventTest() {
        Engine::Journal::Instance().Reset();
        Engine::Journal::Instance().SetEcho(false);
        Lessons::Skip(Lessons::Which::All, runtime.preferences);
        runtime.preferences.Set("hasMetServer", 1);
        runtime.preferences.Set("matchLevel", 60);
        Prepare(runtime);
        AddCommands(commands);
        told = MadeUpEvents();
    }

    std::string Do(const std::string& command) {
        Engine::Drive drive(runtime, commands);
        const std::string answer = drive.Run(command);
        EXPECT_EQ(answer.find("error"), std::string::npos) << command << ": " << answer;
        return answer;
    }
    void GoHomeWith(const std::string& event) {
        Do("events " + event);
        Do("scene BusinessScene");
        Do("step 3");
    }
    bool Shows(const std::string& text) { return Do("texts").find('"' + text + '"') != std::string::npos; }

    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    Engine::Commands commands;
    protos::StartupResponse told;
};

TEST_F(OtherEventTest, APopcornPrizeMayHoldNothingOrSeveralThings) {
    GoHomeWith(FeatureNames::PopcornParty);
    protos::MeterFillEvent& party = *told.mutable_meter_fill_event();
    party.set_id("meter-fill-7");
    party.clear_milestones();
    for (const int amount : {20, 60, 60}) party.add_milestones()->set_total_amount_needed(amount);
    for (const auto& [kind, amount] :
         {std::pair(protos::AWARD_COINS, 500), std::pair(protos::AWARD_DARTS, 2)}) {
        protos::PlayerAward& award = *party.mutable_milestones(1)->add_rewards();
        award.set_type(kind);
        award.set_quantity(amount);
    }
    PopcornParty& popcorn = PopcornParty::Instance();
    const auto reach = [&](int amount) {
        told.mutable_player_data()->mutable_meter_fill()->set_current_total_amount(amount);
        popcorn.Take(told);
    };
    reach(0);
    EXPECT_EQ(popcorn.Milestones().size(), 2u) << "nothing leads to the third";
    Do("dialog events/PopcornParty");
    Do("step 2");
    EXPECT_TRUE(Shows("500") && Shows("x2"));
    Do("press CloseButton");
    Do("step 1");
    reach(30);
    EXPECT_FALSE(popcorn.HasPrize());
    reach(60);
    EXPECT_TRUE(popcorn.HasPrize());
    Do("step 6");
    EXPECT_TRUE(Shows("Your prizes!") && Shows("500") && Shows("x2"));
}

TEST_F(OtherEventTest, ADayMayHaveFewerTasksThanTheLastAndOnesThatNobodyKnows) {
    GoHomeWith(FeatureNames::DailyTasks);
    protos::DailyTasks day = GenerateDailyTasksData();
    for (protos::Task& task : *day.mutable_today_tasks()) task.set_status(protos::DONE);
    DailyTasks::Instance().Take(day);
    Do("press Tasks");
    Do("step 1");
    std::vector<TaskRow*> rows;
    runtime.world.VisitActive([&](const Engine::SceneObject& at) {
        if (auto* const row = at.Get<TaskRow>()) rows.push_back(row);
        return true;
    });
    ASSERT_EQ(rows.size(), 5u);

    day.mutable_today_tasks()->DeleteSubrange(1, 4);
    day.mutable_today_tasks(0)->set_type(static_cast<protos::TaskType>(99));
    DailyTasks::Instance().Take(day);
    rows[2]->Collect();
    Do("step 1");
    EXPECT_EQ(DailyTasks::Instance().Count(), 1);
    EXPECT_TRUE(rows[0]->Object().IsActive());
    EXPECT_FALSE(rows[2]->Object().IsActive());
    EXPECT_TRUE(Shows("10")) << "the week's chests are there as well";
}

TEST_F(OtherEventTest, ThePlayersRowStaysInSightWhereTheyHaveRisen) {
    LeaguesManager& leagues = LeaguesManager::Instance();
    const auto rise = [&](int rank) {
        leagues.SetPlayerLeagueData(LeaguesMockupData::GeneratePlayerLeagueData(
            protos::LEAGUE_DIVISION_INTERMEDIATE_2, rank, protos::LEAGUE_STATUS_ONGOING));
        leagues.UpdateLeagueLeaderboard();
        Do("step 2");
    };
    GoHomeWith(FeatureNames::Leagues);
    rise(15);
    Do("press Leagues");
    Do("step 1");
    EXPECT_TRUE(Shows("Moving down"));
    rise(1);
    EXPECT_TRUE(Shows("Moving up"));

    Do("touch 540 1300 540 1240");
    rise(15);
    EXPECT_TRUE(Shows("Player 2")) << "they are looking around";

    Do("press Park");
    Do("step 1");
    rise(15);
    rise(1);
    Do("press Leagues");
    Do("step 1");
    EXPECT_TRUE(Shows("Moving up")) << "nobody has seen the one before";
}

TEST_F(OtherEventTest, NobodyIsSoldThePassOfASeasonThatIsOver) {
    GoHomeWith(FeatureNames::SeasonPass);
    *told.mutable_battle_pass_event()->mutable_details()->mutable_end_time_utc() =
        Protocol::ToTimestamp(runtime.clock.UtcNow() + std::chrono::seconds(10));
    SeasonPass::Instance().Take(told);
    const auto isOffered = [this] { return Do("state").find("SeasonPassBuy") != std::string::npos; };
    Do("dialog events/SeasonPassBuy");
    Do("step 3");
    EXPECT_TRUE(isOffered());
    Do("step 10");
    EXPECT_FALSE(isOffered());
}

TEST_F(OtherEventTest, ASeasonsDialogClosesWithItAndTheNextOneIsNews) {
    GoHomeWith(FeatureNames::SeasonPass);
    SeasonPass& pass = SeasonPass::Instance();
    pass.Take(told);
    Do("dialog events/SeasonPass");
    Do("step 1");
    EXPECT_FALSE(pass.HasNews());
    protos::BattlePassDetails& next = *told.mutable_battle_pass_event()->mutable_details();
    next.set_id("season-pass-2");
    next.mutable_milestones()->DeleteSubrange(2, 3);
    told.mutable_battle_pass_event()->mutable_player_data()->set_points(0);
    pass.Take(told);
    Do("step 2");
    EXPECT_NE(Do("state").find(R"("dialogs":[])"), std::string::npos);
    EXPECT_TRUE(pass.HasNews());
    next.clear_milestones();
    pass.Take(told);
    EXPECT_FALSE(pass.IsOn());
    Do("dialog events/SeasonPass");
    Do("step 2");
    EXPECT_NE(Do("state").find(R"("dialogs":[])"), std::string::npos) << "it went just before it was shown";
}

TEST_F(OtherEventTest, PointsFlyToTheirButtonsOnceATreasureHasBeenSeen) {
    GoHomeWith(FeatureNames::SeasonPass);
    SeasonPass& pass = SeasonPass::Instance();
    pass.Take(told);
    Do("step 3");
    Do("try press CloseButton");
    Do("step 3");
    ASSERT_EQ(pass.NewPoints(), 0);
    protos::Match3FinishResponse won;
    won.set_new_battle_pass_points(45);
    pass.Take(won);
    protos::TreasureHuntCollectResponse found;
    found.mutable_treasure_hunt()->mutable_player_data()->set_total_score(100);
    protos::Milestone& island = *found.mutable_treasure_hunt()->mutable_details()->add_rewarding_milestones();
    island.set_required_criteria(100);
    island.mutable_reward()->set_type(protos::AWARD_COINS);
    *found.add_rewards() = island.reward();
    TreasureHunt::Instance().Find(found);

    Do("step 0.5");
    EXPECT_NE(Do("state").find("TreasureHunt"), std::string::npos);
    EXPECT_FALSE(Gains::AreOnTheirWay()) << "nobody would see them";
    Do("step 4");
    Do("press CollectButton");
    Do("step 3");
    EXPECT_EQ(pass.NewPoints(), 0);
}

// Whoever describes events may forget, repeat or exaggerate something.
void Spoil(google::protobuf::Message& message, Engine::Random& dice) {
    using Field = google::protobuf::FieldDescriptor;
    const google::protobuf::Reflection& parts = *message.GetReflection();
    std::vector<const Field*> fields;
    parts.ListFields(message, &fields);
    if (fields.empty()) return;
    constexpr int oddNumbers[]{-1, 0, 1, 99, 2'000'000'000};
    const int odd = oddNumbers[dice.Int(static_cast<int>(std::size(oddNumbers)))];
    const Field* const field = fields[static_cast<std::size_t>(dice.Int(static_cast<int>(fields.size())))];
    const bool isRecord = field->cpp_type() == Field::CPPTYPE_MESSAGE;
    if (field->is_repeated()) {
        const int last = parts.FieldSize(message, field) - 1, one = dice.Int(last + 1);
        switch (isRecord ? dice.Int(6) : 0) {
            case 0: return parts.RemoveLast(&message, field);
            case 1: return parts.SwapElements(&message, field, one, last);
            case 2: return void(parts.AddMessage(&message, field));
            default: return Spoil(*parts.MutableRepeatedMessage(&message, field, one), dice);
        }
    }
    if (isRecord && dice.Int(5) > 0) return Spoil(*parts.MutableMessage(&message, field), dice);
    switch (field->cpp_type()) {
        case Field::CPPTYPE_INT32: return parts.SetInt32(&message, field, odd);
        case Field::CPPTYPE_INT64: return parts.SetInt64(&message, field, odd);
        case Field::CPPTYPE_ENUM: return parts.SetEnumValue(&message, field, odd);
        default: return parts.ClearField(&message, field);
    }
}

TEST_F(OtherEventTest, NothingThatIsToldOfThemEndsTheGameOrLeavesAnErrorBehind) {
    const protos::PlayerAward prize = told.drop_zone_event().rewarding_milestones(0).reward();
    protos::StartupResponse::PlayerData& player = *told.mutable_player_data();
    player.mutable_meter_fill()->set_current_total_amount(25);
    player.mutable_drop_zone()->set_streak(2);
    protos::EndOfContentTournament& rounds = *player.mutable_end_of_content()->mutable_tournament();
    rounds.set_tournament_id("tournament-1");
    rounds.add_levels(1);
    *rounds.mutable_end_time() = told.drop_zone_event().end_time();
    *rounds.add_prizes()->add_prizes() = prize;
    *player.mutable_end_of_content()->mutable_player_data()->add_pending_prizes() = prize;
    protos::TreasureHunt hunt;
    hunt.mutable_details()->set_id("treasure-hunt-1");
    *hunt.mutable_details()->mutable_end_time() = told.drop_zone_event().end_time();
    for (const int way : {10, 20}) {
        protos::Milestone& island = *hunt.mutable_details()->add_rewarding_milestones();
        island.set_required_criteria(way);
        *island.mutable_reward() = prize;
    }
    hunt.mutable_player_data()->set_total_score(15);
    hunt.mutable_player_data()->add_participantplayers()->set_score(20);
    protos::Match3FinishResponse won;
    won.set_new_battle_pass_points(45);
    won.mutable_meter_fill_data()->set_current_total_amount(55);
    won.mutable_drop_zone_data()->set_streak(3);
    *won.mutable_league_data() = player.league();
    won.mutable_end_of_content_data()->set_points(7);

    Engine::Drive drive(runtime, commands);
    const auto tell = [&](Engine::Random& dice) {
        protos::StartupResponse start = told;
        protos::TreasureHunt voyage = hunt;
        protos::Match3FinishResponse level = won;
        for (int i = dice.Int(1, 5); i > 0; --i) Spoil(start, dice);
        Spoil(voyage, dice);
        Spoil(level, dice);
        for (LiveEvent* event : LiveEvents::All()) event->Take(start);
        TreasureHunt::Instance().Take(voyage);
        if (dice.Int(2) == 0) return;
        for (LiveEvent* event : LiveEvents::All()) event->Take(level);
    };
    const auto press = [&](Engine::Random& dice) {
        std::vector<std::string> buttons = Engine::ParseJson(drive.Run("buttons"))["buttons"];
        std::erase(buttons, "PlayButton");
        if (!buttons.empty()) drive.Run("press " + buttons[dice.Next() % buttons.size()]);
        drive.Run("step " + std::to_string(dice.Float(0, 3)));
    };
    Do("events made-up");
    for (int seed = 0; seed < 28; ++seed) {
        const std::string dialogs[]{"events/SeasonPass",        "events/PopcornParty",
                                    "events/DropZone",          "events/TreasureHunt",
                                    "events/league/Ladder",     "events/league/Results",
                                    "events/tournament/Ranking"};
        const std::string& dialog = dialogs[static_cast<std::size_t>(seed) % std::size(dialogs)];
        SCOPED_TRACE(std::to_string(seed) + ": " + dialog);
        Engine::Random dice(static_cast<std::uint64_t>(seed));
        Do("scene BusinessScene");
        tell(dice);
        Do("step 1");
        Do("dialog " + dialog);
        press(dice);
        tell(dice);
        for (int i = 0; i < 6; ++i) press(dice);
        for (const Engine::Journal::Entry& entry : Engine::Journal::Instance().TakeNew())
            EXPECT_NE(entry.kind, Engine::Journal::Kind::Error) << entry.text;
    }
}

TEST_F(OtherEventTest, BonusesAreWrittenAsThePlayersLanguageHasIt) {
    const std::pair<float, const char*> cases[]{{0.0f, "0%"}, {0.1f, "+10%"}, {0.125f, "+12,5%"}};
    Vuderaz::Localization::Localization::Instance().SetPreferredLanguage("de");
    for (const auto& [bonus, text] : cases) EXPECT_EQ(DivisionLook::Percentage(bonus), text);
}

}  // namespace
}  // namespace Game
