#include "game/events/arcade/ArcadeReferee.h"
#include "game/park/bins/ShieldReferee.h"
#include "game/raid/RaidReferee.h"
#include "game/server/RaidState.h"
#include "game/state/GainBook.h"
#include "protocol/raid.pb.h"
#include "protocol/reward.pb.h"
#include "tests/game/ServedGame.h"

namespace Game {
namespace {

using namespace Rivoze::Server::Routes;

// Bins whose filling, shields and raids a server decides.
struct ServedBinTest : ServedLevelTest {
    // The second prize is won.
    static protos::RaidResponse Raid(int reward, const std::string& nextRival) {
        protos::RaidResponse raid;
        for (const int prize : {900, reward, 300}) raid.add_possible_prizes(prize);
        for (int i = 0; i < 3; ++i) raid.add_prize_cards(protos::RAID_CHEST_TYPE_MEDIUM);
        raid.set_reward(reward);
        raid.set_new_raid_bin_amount(7);
        raid.mutable_next_target()->mutable_victim()->set_name(nextRival);
        raid.mutable_next_target()->set_next_max_reward(500);
        return raid;
    }

    ShieldReferee& shieldBin = ShieldReferee::Instance();
    RaidReferee& raidBin = RaidReferee::Instance();
};

TEST_F(ServedBinTest, AFullShieldBinPaysOnceWhatTheServerSays) {
    EXPECT_FALSE(shieldBin.IsDue());
    protos::Match3FinishResponse response;
    response.set_new_coins(7);
    auto& shields = *response.mutable_shield_response();
    shields.set_collected_shields(1);
    shields.set_new_shield_bin_amount(12);
    shields.set_bonus_coins(800);
    player.serverMatch3Finish.Set({true, std::make_shared<const protos::Match3FinishResponse>(response)});
    const int size = player.shieldBinSize.Get();

    ASSERT_TRUE(shieldBin.IsDue());
    EXPECT_EQ(shieldBin.Pay().shieldsAwarded, 1);
    EXPECT_FALSE(shieldBin.IsDue());
    EXPECT_EQ(shieldBin.Pay().coinAwardBase, 0);
    EXPECT_EQ(player.coinDelta.Get(), 800);
    EXPECT_EQ(player.shieldsBinLevel.Get(), 12);
    EXPECT_EQ(player.shieldBinSize.Get(), size) << "a bin without a size would never fill";
    EXPECT_EQ(player.serverMatch3Finish.Get().response->new_coins(), 7) << "the rest of the answer stays";
}

TEST_F(ServedBinTest, ShieldsProtectFromTheLevelsEndOn) {
    int won = 2;
    server.MockRoute(Match3Routes::Finish, [&](const auto&) {
        CountWin();
        protos::Match3FinishResponse response;
        response.mutable_shield_response()->set_collected_shields(won);
        return response;
    });
    Begin();
    constexpr int levelWithRoomForTwo = 20;
    player.matchLevel.Set(levelWithRoomForTwo);
    const auto win = [&] {
        StartLevel();
        referee.FinishLevel({.isWon = true});
        Settle();
    };
    win();
    EXPECT_EQ(player.shields.Get(), 2) << "nobody has seen them yet";
    EXPECT_EQ(shieldBin.Unseen(), 2);
    ShieldReferee::Lose();
    EXPECT_EQ(shieldBin.Pay().shieldsAwarded, 2);
    EXPECT_EQ(player.shields.Get(), 1) << "one has held an attack off";

    // What makes no sense costs nothing, and nobody watches a thousand shields come.
    const int most = GlobalManager::Instance().rules.shields.GetMaxShields(player.matchLevel.Get());
    for (const auto& [told, left] : {std::pair(-5, 1), {1'000'000, most}}) {
        won = told;
        win();
        shieldBin.Pay();
        EXPECT_EQ(player.shields.Get(), left);
    }
}

TEST_F(ServedBinTest, TheReelTurnsOnceThoughTwoWereWonWhenTheServerHasHeardOfIt) {
    server.MockRoute(Match3Routes::Finish, [&](const auto&) {
        CountWin();
        protos::Match3FinishResponse response;
        response.mutable_shield_response()->set_bonus_coins(100);
        return response;
    });
    Begin();
    for (int level = 0; level < 2; ++level) {
        StartLevel();
        referee.FinishLevel({.isWon = true});
        while (player.match3SuccessRequested.Get()) runtime.RunFrame();
        EXPECT_FALSE(shieldBin.IsDue()) << "it may still believe that its answer was lost";
        Settle();
    }
    EXPECT_EQ(player.coinDelta.Get(), 100) << "the first one's, even if the server never knows of the second";
    EXPECT_EQ(shieldBin.Pay().coinAwardBase, 100);
    EXPECT_EQ(player.coinDelta.Get(), 200);
}

TEST_F(ServedBinTest, TheArcadesBinPaysOnceForAllLevels) {
    protos::Match3FinishResponse level;
    level.mutable_new_bins()->set_chance_amount(12);
    level.mutable_new_bins()->set_chance_size(90);
    level.mutable_arcade_response()->set_tokens_won(5);
    for (int i = 0; i < 2; ++i) ArcadeReferee::Take(level);
    const int before = player.arcadeCoins.Get();
    ASSERT_TRUE(ArcadeReferee::Instance().IsDue());
    EXPECT_EQ(ArcadeReferee::Instance().Pay(), 10);
    EXPECT_EQ(player.arcadeCoins.Get(), before + 10);
    EXPECT_EQ(player.arcadeBinLevel.Get(), 12);
    EXPECT_FALSE(ArcadeReferee::Instance().IsDue());
}

TEST_F(ServedBinTest, AnOlderStorePaysNothingAgain) {
    protos::Match3FinishResponse response;
    *response.mutable_raid_response() = Raid(600, "Ada");
    response.mutable_raid_response()->set_gain("raid-1");
    response.mutable_shield_response()->set_bonus_coins(800);
    response.mutable_shield_response()->set_gain("reel-1");
    response.mutable_shield_response()->set_collected_shields(1);
    const auto keep = [&] {
        player.serverMatch3Finish.Set({true, std::make_shared<const protos::Match3FinishResponse>(response)});
    };
    told.mutable_player_data()->mutable_state()->set_match_level(7);
    keep();
    Begin();
    shieldBin.Pay();
    ASSERT_TRUE(raidBin.Begin());
    EXPECT_EQ(player.coinDelta.Get(), 1400);
    GlobalManager::Instance().rewardsManager.CollectDeltas();
    Settle();

    keep();
    HangUp();
    Settle();
    EXPECT_FALSE(raidBin.IsDue());
    EXPECT_EQ(shieldBin.Pay().coinAwardBase, 0);
}

// Whoever plays it gets what its cards say, however often they start anew.
TEST_F(ServedBinTest, ARaidIsPlayedOnceAndOnlyIfTheServerKnowsThatItWasHeard) {
    auto& next = *told.mutable_player_data()->mutable_state()->mutable_raid_next_target();
    next.mutable_victim()->set_name("Mia");
    next.set_next_max_reward(900);
    protos::Match3FinishResponse response;
    auto& raid = *response.mutable_raid_response();
    raid = Raid(600, "Ada");
    server.MockRoute(Match3Routes::Finish, [&](const auto&) {
        CountWin();
        return response;
    });
    Begin();

    const auto win = [&] {
        referee.StartLevel(1);
        Settle();
        referee.FinishLevel({.isWon = true});
        while (player.match3SuccessRequested.Get()) runtime.RunFrame();
    };
    win();
    server.isSilent = true;
    EXPECT_FALSE(raidBin.IsDue()) << "the server may still believe that its answer was lost";
    EXPECT_TRUE(raidBin.IsWon()) << "nobody gets past it meanwhile";
    server.isSilent = false;
    told.mutable_player_data()->mutable_state()->mutable_bins()->set_is_raid_full(true);
    HangUp();
    Settle();
    EXPECT_FALSE(raidBin.IsWon()) << "the next level pays it";

    told.mutable_player_data()->mutable_state()->mutable_bins()->set_is_raid_full(false);
    told.mutable_player_data()->mutable_state()->mutable_bins()->set_raid_amount(7);
    win();
    Settle();
    ASSERT_TRUE(raidBin.IsDue());
    next.mutable_victim()->set_name("Ada");
    HangUp();
    Settle();
    ASSERT_TRUE(raidBin.IsDue());
    ASSERT_TRUE(raidBin.Begin());
    EXPECT_EQ(RaidState::Instance().nextGame->rival.name, "Mia") << "as it was announced";
    EXPECT_EQ(RaidState::Instance().CurrentTarget().name, "Ada");
    EXPECT_EQ(player.coinDelta.Get(), 600);
    EXPECT_EQ(player.raidBinLevel.Get(), 7);
    EXPECT_FALSE(raidBin.IsDue());

    raid.set_reward(601);
    win();
    Settle();
    ASSERT_TRUE(raidBin.IsDue());
    EXPECT_FALSE(raidBin.Begin()) << "its cards say something else";
    EXPECT_FALSE(raidBin.IsWon()) << "home goes on";
    EXPECT_EQ(player.coinDelta.Get(), 600);
}

TEST_F(ServedBinTest, ARaidWaitsThroughTheNextLevelsAndTheNewBinSizeWithIt) {
    protos::Match3FinishResponse first, second, third;
    *first.mutable_raid_response() = Raid(600, "Ada");
    second.mutable_new_bins()->set_raid_amount(20);
    second.mutable_new_bins()->set_raid_size(240);
    *third.mutable_raid_response() = Raid(700, "Ben");
    std::vector<protos::Match3FinishResponse> answers{third, second, first};
    server.MockRoute(Match3Routes::Finish, [&](const auto&) {
        CountWin();
        const protos::Match3FinishResponse answer = answers.back();
        answers.pop_back();
        return answer;
    });
    auto& target = *told.mutable_player_data()->mutable_state()->mutable_raid_next_target();
    target.mutable_victim()->set_name("Mia");
    target.set_next_max_reward(900);
    Begin();
    const auto win = [this] {
        StartLevel();
        referee.FinishLevel({.isWon = true});
        Settle();
    };
    win();
    win();
    ASSERT_TRUE(raidBin.Begin());
    EXPECT_EQ(player.coinDelta.Get(), 600);
    EXPECT_EQ(player.raidBinLevel.Get(), 20);
    EXPECT_EQ(player.raidBinSize.Get(), 240);
    EXPECT_FALSE(raidBin.IsDue());

    // Two at once: one is played, and both pay.
    answers = {third, first};
    GlobalManager::Instance().rewardsManager.CollectDeltas();
    win();
    win();
    ASSERT_TRUE(raidBin.Begin());
    EXPECT_EQ(player.coinDelta.Get(), 600 + 700);
    EXPECT_EQ(RaidState::Instance().nextGame->rival.name, "Ada");
    EXPECT_EQ(RaidState::Instance().CurrentTarget().name, "Ben");
    EXPECT_FALSE(raidBin.IsDue());
}

TEST_F(ServedBinTest, HomeSeesTheBinsFillAsTheServerSays) {
    Begin();
    player.shieldBinSize.Set(100);
    player.shieldsBinLevel.Set(70);
    player.attackBinSize.Set(100);
    player.attackBinLevel.Set(10);
    server.MockRoute(Match3Routes::Finish, [this](const auto&) {
        CountWin();
        protos::Match3FinishResponse answer;
        answer.mutable_new_bins()->set_attack_amount(130);
        answer.mutable_new_bins()->set_shields_amount(20);
        answer.mutable_shield_response()->set_new_shields(3);
        return answer;
    });
    referee.FinishLevel(win);
    Settle();
    EXPECT_EQ(player.attackBinLevelDelta.Get(), 120);
    EXPECT_EQ(player.shieldsBinLevelDelta.Get(), 30) << "full, and then it is emptied";

    // Somebody has broken a shield before the player has seen it.
    auto& told = *this->told.mutable_player_data();
    (*told.mutable_inventory()->mutable_entries())[protos::INVENTORY_SHIELD] = 2;
    told.mutable_state()->set_max_shields(3);
    HangUp();
    Settle();
    shieldBin.Pay();
    EXPECT_EQ(player.shields.Get(), 2);
}

TEST_F(ServedBinTest, TheServerSaysHowManyShieldsThereMayBe) {
    const int byRules = shieldBin.Most();
    Begin();
    EXPECT_EQ(shieldBin.Most(), byRules) << "it has said nothing";
    protos::Match3FinishResponse answer;
    answer.set_max_shields(9);
    ShieldReferee::Take(answer);
    EXPECT_EQ(shieldBin.Most(), 9);
    ShieldReferee::Take(protos::Match3FinishResponse());
    EXPECT_EQ(shieldBin.Most(), 9);
}

TEST_F(ServedBinTest, BinsFillUpToWhatTheServerSays) {
    protos::Match3FinishResponse answer;
    protos::Bins& bins = *answer.mutable_new_bins();
    bins.set_shields_amount(50);
    bins.set_shields_size(170);
    bins.set_raid_amount(195);
    bins.set_raid_size(200);
    bins.set_attack_amount(170);
    bins.set_attack_size(140);
    auto& shields = *answer.mutable_shield_response();
    shields.set_collected_shields(1);
    shields.set_new_shields(4);
    shields.set_bonus_coins(100);
    server.MockRoute(Match3Routes::Finish, [&](const auto&) { return answer; });
    told.mutable_player_data()->mutable_state()->set_match_level(7);
    Begin();
    player.shieldBinSize.Set(160);
    player.shieldsBinLevel.Set(130);
    player.raidBinLevel.Set(180);
    referee.FinishLevel(win);
    Settle();
    EXPECT_EQ(player.raidBinLevelDelta.Get(), 15) << "home shows how it fills";
    EXPECT_EQ(player.attackBinLevelDelta.Get(), 170) << "it stays full until the attack";
    EXPECT_EQ(player.shieldsBinLevelDelta.Get(), 30) << "it looks full until its award is shown";

    // The next level comes before home has shown all, and then the game is begun anew.
    bins.set_shields_amount(60);
    answer.clear_shield_response();
    referee.FinishLevel(win);
    Settle();
    EXPECT_EQ(player.raidBinLevelDelta.Get(), 15) << "nothing comes twice";
    auto& data = *told.mutable_player_data();
    (*data.mutable_inventory()->mutable_entries())[protos::INVENTORY_SHIELD] = 2;
    data.mutable_state()->set_max_shields(4);
    *data.mutable_state()->mutable_bins() = bins;
    HangUp();
    Settle();
    ASSERT_TRUE(shieldBin.IsDue());
    EXPECT_EQ(shieldBin.Pay().shieldsAwarded, 1);
    EXPECT_EQ(player.shields.Get(), 2) << "two were lost meanwhile";
    EXPECT_EQ(player.coinDelta.Get(), 100);
    EXPECT_EQ(player.shieldsBinLevel.Get(), 60);
}

TEST_F(ServedBinTest, ARaidThatTheServerOwesAgainIsntPlayedFromWhatIsKept) {
    for (const bool isOwedAgain : {false, true}) {
        protos::Match3FinishResponse answer;
        answer.mutable_raid_response()->set_reward(5000);
        player.serverMatch3Finish.Set({true, std::make_shared<const protos::Match3FinishResponse>(answer)});
        told.mutable_player_data()->mutable_state()->mutable_bins()->set_is_raid_full(isOwedAgain);
        isOwedAgain ? HangUp() : Begin();
        Settle();
        EXPECT_EQ(player.serverMatch3Finish.Get().response->has_raid_response(), !isOwedAgain);
    }
}

}  // namespace
}  // namespace Game
