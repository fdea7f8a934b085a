/*
 * Asks the server for single routes, outside the usual flow of a game, and compares the answers
 * with the start-up answer or with the stored player that Of reads. Each test starts a TestGame
 * for ann first, since the server has to know her before Change can edit her or a route can
 * answer. Change writes to the stored player directly, to reach states that would take long to
 * play to. Where days or delays matter, the test moves the clock itself, so nothing really waits.
 */
#include "protocol/arcade.pb.h"
#include "protocol/attack.pb.h"
#include "protocol/bot.pb.h"
#include "protocol/checkpoint.pb.h"
#include "protocol/configuration.pb.h"
#include "protocol/inventory.pb.h"
#include "protocol/pre_level_power_up.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/profile.pb.h"
#include "protocol/progression.pb.h"
#include "protocol/raid.pb.h"
#include "protocol/reward_calendar.pb.h"
#include "protocol/routes/ArcadeRoutes.h"
#include "protocol/routes/AttackRoutes.h"
#include "protocol/routes/BotRoutes.h"
#include "protocol/routes/CheckpointRoutes.h"
#include "protocol/routes/ConfigurationRoutes.h"
#include "protocol/routes/FtueRoutes.h"
#include "protocol/routes/InventoryRoutes.h"
#include "protocol/routes/PreLevelPowerUpRoutes.h"
#include "protocol/routes/ProfileRoutes.h"
#include "protocol/routes/ProgressionRoutes.h"
#include "protocol/routes/RaidRoutes.h"
#include "protocol/routes/RewardCalendarRoutes.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/startup.pb.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

// The game never asks these: its start-up answer has it all. Developers do.
TEST_F(GameServerTest, EachPartOfThePlayerCanBeAskedByItself) {
    // A fixed date keeps whatever depends on the time the same from run to run.
    clock.SetUtcNow(Engine::DateTime::FromDate(2026, 5, 1));
    TestGame ann(server, "ann");
    ann.Start();
    Change("ann", [](GamePlayer& player) {
        player.coins = 5'000;
        player.starRecord = 400;
        player.buildings[2].level = 3;
        player.attackers[2] = "bot-1";
    });
    // Asked a second time because the first start-up answer was made before Change. The reference
    // below points into this message, so it has to stay alive as long as data is used.
    const protos::StartupResponse start = ann.Ask(StartupRoutes::Start);
    const auto& data = start.player_data();
    const auto same = [](const auto& one, const auto& other) {
        // Two empty messages would be equal as well, so an answer with nothing in it has to fail
        // here.
        EXPECT_GT(one.ByteSizeLong(), 0u);
        EXPECT_EQ(Protocol::ToJson(one), Protocol::ToJson(other));
    };
    same(ann.Ask(CurrencyRoutes::Get), data.currency());
    same(ann.Ask(InventoryRoutes::Get), data.inventory());
    same(ann.Ask(PreLevelPowerUpRoutes::Get), data.pre_level_power_ups());
    same(ann.Ask(StateRoutes::Get), data.state());
    same(ann.Ask(ProfileRoutes::Get), data.profile());
    same(ann.Ask(ArcadeRoutes::GetActiveEvent), start.arcade_minigame());
    protos::GetParkStateRequest whose;
    whose.set_player_id("ann");
    same(ann.Ask(StateRoutes::GetParkState, whose), data.state().park_state());
    whose.set_player_id("nobody");
    EXPECT_EQ(ann.ErrorOf(StateRoutes::GetParkState, whose), "NUR-400 error: refused");

    // at() needs the key to be there: protobuf's map aborts the program on a missing one, it
    // doesn't throw.
    const auto cards = ann.Ask(ProgressionRoutes::Get).values();
    EXPECT_GT(cards.at(protos::PROGRESSION_FEATURE_BUILD_COINS), 1'000);
    const auto versions = ann.Ask(ConfigurationRoutes::GetVersions);
    EXPECT_GT(versions.configs_size(), 5);
    // The list tells versions alone: the first entry must have a version and must not carry its
    // data.
    EXPECT_FALSE(versions.configs(0).version().empty() || versions.configs(0).has_data());
    EXPECT_TRUE(ann.Ask(AttackRoutes::GetFriendsList).attackable_friends().empty());
    ann.Ask(ProfileRoutes::UnlinkFacebook);
    protos::ProfileGeolocation home;
    home.set_country("PT");
    ann.Ask(ProfileRoutes::SetGeoLocation, home);
    EXPECT_EQ(Of("ann").country, "PT");
}

TEST_F(GameServerTest, SomeGamesSpeakJson) {
    TestGame ann(server, "ann");
    // Comes before Start, so that the very first request is JSON already.
    ann.SpeakJson();
    EXPECT_EQ(ann.Start().player_data().currency().tickets(), 7'000);
    ann.Tell(5'000, 0);
    EXPECT_EQ(Balances("ann"), std::pair(5'000, 0)) << "0 is told as well";
    // Send shows the raw text, where protobuf's JSON usually leaves out fields that are 0. The 0
    // stands in quotes because 64-bit numbers are written as strings there.
    const TestGame::Said said = ann.Send("currency.get", "{}");
    EXPECT_NE(said.body.find(R"("coins":"0")"), std::string::npos) << said.body;
    EXPECT_EQ(ann.ErrorOf(RaidRoutes::Raid), "NUR-400 error: refused");
    // This body is binary, not JSON, so a game that speaks JSON gets an error for it.
    EXPECT_EQ(ann.Send("match3.start", "\x08\x01").what, "error");
}

TEST_F(GameServerTest, NobodyFillsTheDiskWithABoard) {
    TestGame ann(server, "ann");
    ann.Start();
    // 20,000 bytes are kept whole, and after 200,000 bytes the stored board still measures 20,000.
    // The order matters, as the second step needs a board already in place.
    for (const auto& [size, kept] : {std::pair(20'000u, 20'000u), std::pair(200'000u, 20'000u)}) {
        protos::ArcadeSyncMessage message;
        message.mutable_metadata()->set_value(std::string(size, 'x'));
        ann.Ask(ArcadeRoutes::ServerSync, message);
        EXPECT_EQ(Of("ann").arcadeBoard.size(), kept);
    }
}

TEST_F(GameServerTest, FullBinsPayWithoutALevelToo) {
    TestGame ann(server, "ann");
    ann.Start();
    // A new player's bins aren't full yet, so both routes refuse; the same two pay out below once
    // Change has filled them.
    EXPECT_EQ(ann.ErrorOf(InventoryRoutes::AddShield), "NUR-400 error: refused");
    EXPECT_EQ(ann.ErrorOf(RaidRoutes::Raid), "NUR-400 error: refused");
    Change("ann", [](GamePlayer& player) {
        player.matchLevel = 40;
        // 5 more than a full bin: the payment takes one binful and the 5 stay. The raid bin is
        // filled exactly and ends at 0.
        player.shieldBin = player.shieldBinSize + 5;
        player.raidBin = player.raidBinSize;
    });
    EXPECT_GT(ann.Ask(InventoryRoutes::AddShield).bonus_coins(), 0);
    EXPECT_EQ(Of("ann").shieldBin, 5);
    EXPECT_GT(ann.Ask(RaidRoutes::Raid).reward(), 0);
    EXPECT_EQ(Of("ann").raidBin, 0);

    protos::UpdateBinsRequest amounts;
    // The size is read from the player because it grows with the level, so a fixed number could
    // fall short of a full bin.
    amounts.set_chance_amount(Of("ann").chanceBinSize + 7);
    ann.Ask(StateRoutes::SetBins, amounts);
    const int before = Of("ann").arcadeTokens;
    const protos::ArcadeBalance balance = ann.Ask(ArcadeRoutes::SpendBin);
    EXPECT_EQ(balance.new_chance_bin_amount(), 7);
    EXPECT_GT(balance.new_arcade_tokens(), before);
    // The first spending left 7, less than a binful, so asking again brings no more tokens.
    EXPECT_EQ(ann.Ask(ArcadeRoutes::SpendBin).new_arcade_tokens(), balance.new_arcade_tokens());
}

TEST_F(GameServerTest, TheServersOwnCalendarCountsDaysInARow) {
    clock.SetUtcNow(Engine::DateTime::FromDate(2026, 5, 1, std::chrono::hours(20)));
    TestGame ann(server, "ann");
    ann.Start();
    // Days go by the date, not by 24 hours. From 20:00 on 1 May, 2 hours later is the same day,
    // but 4 more make it 02:00 on 2 May and the streak 2. The last visit falls on 6 May: two days
    // were missed, so the streak is back to 1 while the days collected go on to 4.
    const struct {
        int hoursLater, streak, days;
    } visits[] = {{0, 1, 1}, {2, 1, 1}, {4, 2, 2}, {24, 3, 3}, {72, 1, 4}};
    for (const auto& [hoursLater, streak, days] : visits) {
        clock.Sleep(std::chrono::hours(hoursLater));
        const auto calendar = ann.Ask(RewardCalendarRoutes::ClaimRewards);
        EXPECT_EQ(calendar.current_streak(), streak) << hoursLater;
        EXPECT_EQ(calendar.days_collected_amount(), days) << hoursLater;
        EXPECT_GT(calendar.next_collect_at_utc().seconds(), clock.UtcNow().UnixSeconds());
    }
    clock.Sleep(std::chrono::days(40));
    EXPECT_EQ(ann.Ask(RewardCalendarRoutes::Get).days_collected_amount(), 0) << "a new one has begun";
    protos::RewardCalendarSetRequest wanted;
    // The end lies ahead of the clock, so this calendar is still running when Get asks for it.
    wanted.mutable_end_at_utc()->set_seconds(clock.UtcNow().UnixSeconds() + 100);
    wanted.set_days_collected_amount(9);
    ann.Ask(RewardCalendarRoutes::Set, wanted);
    EXPECT_EQ(ann.Ask(RewardCalendarRoutes::Get).days_collected_amount(), 9);
}

TEST_F(GameServerTest, DevelopersChangeWhatTheyWantToSee) {
    TestGame ann(server, "ann");
    ann.Start();
    protos::Currency more;
    more.set_coins(200);
    // The answer holds the new total and not the amount added: 200 on top of the 1,800 she had.
    EXPECT_EQ(ann.Ask(CurrencyRoutes::AddCurrencies, more).coins(), 2'000);
    protos::SingleInt32 stars;
    stars.set_value(77);
    ann.Ask(StateRoutes::SetStars, stars);
    EXPECT_EQ(Of("ann").starRecord, 77);
    protos::UpdateCheckpointRequest park;
    // The first entry is for the first building, and its level 99 is brought down to 3.
    park.add_buildings_checkpoint()->set_level(99);
    ann.Ask(CheckpointRoutes::Update, park);
    EXPECT_EQ(Of("ann").buildings[0].level, 3) << "as high as it goes";
    EXPECT_FALSE(Of("ann").buildings[0].isHealthy);
    ann.Ask(FtueRoutes::SkipAll);
    // Has to be read before the level changes, as the bins grow with it.
    const int chanceBinSize = Of("ann").chanceBinSize;
    protos::SingleInt32 level;
    level.set_value(400);
    EXPECT_GT(ann.Ask(StateRoutes::SetMatchLevel, level).bins().chance_size(), chanceBinSize);

    // Brings the level back down from the 400 set above.
    Change("ann", [](GamePlayer& player) { player.matchLevel = 30; });
    ann.Tell(7'000, 20'000);
    protos::ScheduleBotMessage soon;
    soon.set_inseconds(5);
    ann.Ask(BotRoutes::ScheduleBotRaid, soon);
    // The raid is due in 5 seconds and the clock hasn't moved, so nothing may come yet. After 6
    // seconds the same call sends it.
    server.LetTimePass();
    EXPECT_TRUE(ann.said.empty());
    clock.Sleep(std::chrono::seconds(6));
    server.LetTimePass();
    ASSERT_EQ(ann.said.size(), 1u);
    EXPECT_EQ(ann.said.front().what, "hooks.raid.notify");
}

}  // namespace
}  // namespace Backend
