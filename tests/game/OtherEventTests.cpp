#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"
#include "game/events/league/DivisionLook.h"
#include "game/events/mockup/MadeUpEvents.h"
#include "game/events/popcorn/PopcornParty.h"
#include "game/events/season/SeasonPass.h"
#include "game/events/tasks/DailyTasksMockup.h"
#include "game/events/tasks/TaskRow.h"
#include "game/startup/Startup.h"
#include "game/state/Lessons.h"
#include "localization/Localization.h"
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
}

TEST_F(OtherEventTest, BonusesAreWrittenAsThePlayersLanguageHasIt) {
    const std::pair<float, const char*> cases[]{{0.0f, "0%"}, {0.1f, "+10%"}, {0.125f, "+12,5%"}};
    Vuderaz::Localization::Localization::Instance().SetPreferredLanguage("de");
    for (const auto& [bonus, text] : cases) EXPECT_EQ(DivisionLook::Percentage(bonus), text);
}

}  // namespace
}  // namespace Game
