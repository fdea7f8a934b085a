#include "game/server/ServerReferee.h"

#include "game/level/LevelEntryScene.h"
#include "game/park/Park.h"
#include "game/park/tickets/FreeTickets.h"
#include "game/server/RaidState.h"
#include "game/server/TicketShop.h"
#include "protocol/Timestamps.h"
#include "protocol/incentive.pb.h"
#include "protocol/raid.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/IncentiveRoutes.h"
#include "tests/game/ServedGame.h"

namespace Game {
namespace {

using namespace Rivoze::Server::Routes;

struct ServerRefereeTest : ServedGameTest {
    Referee& referee = Referee::Instance();
    const LevelResult win{
        .isWon = true, .bet = 2, .pieces = {40, 35, 15, 0}, .firedPowerUps = {.rockets = 4}};

    void StartLevel() {
        referee.StartLevel(2);
        Settle();
    }
    // The second prize is won.
    static protos::RaidResponse Raid(int reward, const std::string& nextVictim) {
        protos::RaidResponse raid;
        for (const int prize : {900, reward, 300}) raid.add_possible_prizes(prize);
        for (int i = 0; i < 3; ++i) raid.add_prize_cards(protos::RAID_CHEST_TYPE_MEDIUM);
        raid.set_reward(reward);
        raid.set_new_raid_bin_amount(7);
        raid.mutable_next_target()->mutable_victim()->set_name(nextVictim);
        raid.mutable_next_target()->set_next_max_reward(500);
        return raid;
    }
};

TEST_F(ServerRefereeTest, ALevelBeginsWhenTheServerAgrees) {
    const auto tooEarly = referee.StartLevel(4);
    ASSERT_TRUE(tooEarly.IsDone());
    EXPECT_FALSE(tooEarly.Get()) << "nobody waits for an answer that won't come";

    Begin();
    const auto opening = referee.StartLevel(4);
    EXPECT_FALSE(opening.IsDone());
    Settle();
    EXPECT_TRUE(opening.Get());
    EXPECT_EQ(bet, 4);

    server.isSilent = true;
    const auto lost = referee.FinishLevel({});
    server.HangUp();
    Settle();
    EXPECT_TRUE(lost.IsDone());
}

TEST_F(ServerRefereeTest, ASecondTapOnTheWayIntoALevelCostsNothing) {
    struct Home : Rivoze::Source::LevelEntryScene {
        void BeginLevel() override { ++levelsBegun; }
        int levelsBegun = 0;
    };
    Begin();
    player.tickets.Set(1000);
    Home& home = runtime.world.Create("Home").Add<Home>();
    EXPECT_TRUE(home.PlayLevel());
    EXPECT_FALSE(home.PlayLevel()) << "the server hasn't answered yet";
    Settle();
    EXPECT_EQ(home.levelsBegun, 1);
    EXPECT_EQ(Count("match3.start"), 1);
    EXPECT_EQ(player.tickets.Get(), 1000 - GlobalManager::Instance().entryFee.GetEntryFee());
}

TEST_F(ServerRefereeTest, AWinCountsOnceTheServerKnowsIt) {
    Begin();
    StartLevel();
    referee.SecureWin(win);
    const auto ending = referee.FinishLevel(win);
    EXPECT_TRUE(player.match3SuccessRequested.Get()) << "the next start would send it again";
    EXPECT_EQ(player.matchLevel.Get(), 1);

    Settle();
    ASSERT_EQ(finishes.size(), 1u);
    EXPECT_EQ(finishes[0].bins().shield_amount(), 40) << "the server multiplies";
    EXPECT_EQ(finishes[0].used_power_ups().rocket(), 4);
    EXPECT_TRUE(ending.IsDone());
    EXPECT_FALSE(player.match3SuccessRequested.Get());
    EXPECT_EQ(player.matchLevel.Get(), 2);
    EXPECT_EQ(player.shieldsBinLevelDelta.Get(), 0) << "the server fills the bins";
    EXPECT_TRUE(player.serverMatch3Finish.Get().isValid);
}

TEST_F(ServerRefereeTest, AFullShieldBinPaysOnceWhatTheServerSays) {
    EXPECT_FALSE(referee.AreShieldsDue());
    protos::Match3FinishResponse response;
    response.set_new_coins(7);
    auto& shields = *response.mutable_shield_response();
    shields.set_collected_shields(1);
    shields.set_new_shields(3);
    shields.set_new_shield_bin_amount(12);
    shields.set_bonus_coins(800);
    player.serverMatch3Finish.Set({true, std::make_shared<const protos::Match3FinishResponse>(response)});
    const int size = player.shieldBinSize.Get();

    ASSERT_TRUE(referee.AreShieldsDue());
    EXPECT_EQ(referee.PayShields().shieldsAwarded, 1);
    EXPECT_FALSE(referee.AreShieldsDue());
    EXPECT_EQ(referee.PayShields().coinAwardBase, 0);
    EXPECT_EQ(player.shields.Get(), 3);
    EXPECT_EQ(player.coinDelta.Get(), 800);
    EXPECT_EQ(player.shieldsBinLevel.Get(), 12);
    EXPECT_EQ(player.shieldBinSize.Get(), size) << "a bin without a size would never fill";
    EXPECT_EQ(player.serverMatch3Finish.Get().response->new_coins(), 7) << "the rest of the answer stays";
}

// Whoever plays it gets what its cards say, however often they start anew.
TEST_F(ServerRefereeTest, ARaidIsPlayedOnceAndOnlyIfTheServerKnowsThatItWasHeard) {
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
    EXPECT_FALSE(referee.IsRaidDue()) << "the server may still believe that its answer was lost";
    server.isSilent = false;
    told.mutable_player_data()->mutable_state()->mutable_bins()->set_is_raid_full(true);
    server.HangUp();
    Settle();
    EXPECT_FALSE(referee.IsRaidDue()) << "the next level pays it";

    told.mutable_player_data()->mutable_state()->mutable_bins()->set_is_raid_full(false);
    told.mutable_player_data()->mutable_state()->mutable_bins()->set_raid_amount(7);
    win();
    Settle();
    ASSERT_TRUE(referee.IsRaidDue());
    next.mutable_victim()->set_name("Ada");
    server.HangUp();
    Settle();
    ASSERT_TRUE(referee.IsRaidDue());
    ASSERT_TRUE(referee.BeginRaid());
    EXPECT_EQ(RaidState::Instance().nextGame->victim.name, "Mia") << "as it was announced";
    EXPECT_EQ(RaidState::Instance().CurrentTarget().name, "Ada");
    EXPECT_EQ(player.coinDelta.Get(), 600);
    EXPECT_EQ(player.raidBinLevel.Get(), 7);
    EXPECT_FALSE(referee.IsRaidDue());

    raid.set_reward(601);
    win();
    Settle();
    ASSERT_TRUE(referee.IsRaidDue());
    EXPECT_FALSE(referee.BeginRaid()) << "its cards say something else";
    EXPECT_FALSE(referee.IsRaidDue()) << "home goes on";
    EXPECT_EQ(player.coinDelta.Get(), 600);
}

TEST_F(ServerRefereeTest, ARaidWaitsThroughTheNextLevelsAndTheNewBinSizeWithIt) {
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
    ASSERT_TRUE(referee.BeginRaid());
    EXPECT_EQ(player.coinDelta.Get(), 600);
    EXPECT_EQ(player.raidBinLevel.Get(), 20);
    EXPECT_EQ(player.raidBinSize.Get(), 240);
    EXPECT_FALSE(referee.IsRaidDue());

    // Two at once: one is played, and both pay.
    answers = {third, first};
    player.coinDelta.Set(0);
    win();
    win();
    ASSERT_TRUE(referee.BeginRaid());
    EXPECT_EQ(player.coinDelta.Get(), 600 + 700);
    EXPECT_EQ(RaidState::Instance().nextGame->victim.name, "Ada");
    EXPECT_EQ(RaidState::Instance().CurrentTarget().name, "Ben");
    EXPECT_FALSE(referee.IsRaidDue());
}

TEST_F(ServerRefereeTest, HomeSeesTheBinsFillAsTheServerSays) {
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
    server.HangUp();
    Settle();
    referee.PayShields();
    EXPECT_EQ(player.shields.Get(), 2);
}

TEST_F(ServerRefereeTest, BinsFillUpToWhatTheServerSays) {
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
    server.HangUp();
    Settle();
    ASSERT_TRUE(referee.AreShieldsDue());
    EXPECT_EQ(referee.PayShields().shieldsAwarded, 1);
    EXPECT_EQ(player.shields.Get(), 2) << "two were lost meanwhile";
    EXPECT_EQ(player.coinDelta.Get(), 100);
    EXPECT_EQ(player.shieldsBinLevel.Get(), 60);
}

TEST_F(ServerRefereeTest, ARaidThatTheServerOwesAgainIsntPlayedFromWhatIsKept) {
    for (const bool isOwedAgain : {false, true}) {
        protos::Match3FinishResponse answer;
        answer.mutable_raid_response()->set_reward(5000);
        player.serverMatch3Finish.Set({true, std::make_shared<const protos::Match3FinishResponse>(answer)});
        told.mutable_player_data()->mutable_state()->mutable_bins()->set_is_raid_full(isOwedAgain);
        isOwedAgain ? server.HangUp() : Begin();
        Settle();
        EXPECT_EQ(player.serverMatch3Finish.Get().response->has_raid_response(), !isOwedAgain);
    }
}

TEST_F(ServerRefereeTest, AWinIsNeitherLostNorCountedTwiceWhereverTheConnectionBreaks) {
    for (const bool hasArrived : {false, true}) {
        if (player.matchLevel.Get() == 1) Begin();
        const int level = player.matchLevel.Get();
        StartLevel();
        finishes.clear();
        server.isSilent = true;
        referee.FinishLevel(win);
        EXPECT_TRUE(player.triggerM3RackUp.Get());
        player.triggerM3RackUp.Set(false);
        runtime.RunFrame();
        if (hasArrived) {
            SetLevelOpen(false);
            told.mutable_player_data()->mutable_state()->set_match_level(level + 1);
        }
        server.isSilent = false;
        server.HangUp();
        Settle();
        EXPECT_EQ(player.matchLevel.Get(), level + 1) << hasArrived;
        EXPECT_EQ(told.player_data().state().match_level(), level + 1);
        EXPECT_FALSE(player.match3SuccessRequested.Get());
        EXPECT_FALSE(player.triggerM3RackUp.Get()) << "home has celebrated it already";
        ASSERT_EQ(finishes.size(), hasArrived ? 0u : 1u);
        for (const auto& late : finishes) EXPECT_EQ(late.bins().raid_amount(), 15) << "with all its pieces";
    }
}

TEST_F(ServerRefereeTest, AWinCountsAlsoWhereTheServerHasGivenTheLevelUp) {
    Begin();
    StartLevel();
    referee.SecureWin(win);
    server.isSilent = true;
    referee.FinishLevel(win);
    runtime.RunFrame();
    SetLevelOpen(false);
    server.isSilent = false;
    server.HangUp();
    Settle();
    EXPECT_EQ(Count("match3.start"), 2) << "nothing can be finished that hasn't begun";
    EXPECT_EQ(told.player_data().state().match_level(), 2);
    EXPECT_EQ(player.matchLevel.Get(), 2);
}

TEST_F(ServerRefereeTest, AWinThatTheServerHasBookedIsSettledByItsRefusal) {
    Begin();
    server.MockRoute(Match3Routes::Finish, [](const auto&) -> protos::Match3FinishResponse {
        throw MockGameServer::Refusal{"NUR-400"};
    });
    told.mutable_player_data()->mutable_state()->set_match_level(2);
    referee.FinishLevel(win);
    Settle();
    EXPECT_FALSE(player.match3SuccessRequested.Get());
    EXPECT_EQ(player.matchLevel.Get(), 2) << "as the start-up answer says";
    EXPECT_EQ(Count("match3.finish"), 1);
}

TEST_F(ServerRefereeTest, OnlyALevelThatTheServerCallsOpenIsFinishedAtTheNextStart) {
    SetLevelOpen(true);
    player.butlerStreak.Set(2);
    Begin();
    ASSERT_EQ(finishes.size(), 1u);
    EXPECT_EQ(finishes[0].status(), protos::MATCH3_LOSE);
    EXPECT_TRUE(finishes[0].has_bins() && finishes[0].has_used_power_ups()) << "both must stand there";
    EXPECT_EQ(player.butlerStreak.Get(), 0);

    StartLevel();
    server.HangUp();
    Settle();
    EXPECT_EQ(finishes.size(), 1u) << "the player is in the middle of it";
}

TEST_F(ServerRefereeTest, FreeTicketsComeWhenAndAsTheServerSays) {
    const Engine::DateTime now = runtime.clock.UtcNow();
    auto& bonus = *told.mutable_player_data()->mutable_incentives()->mutable_hourly_bonus();
    *bonus.mutable_next_at() = Protocol::ToTimestamp(now + std::chrono::hours(1));
    FreeTickets& tickets = FreeTickets::Instance();
    int waiting = 0;
    server.MockRoute(IncentiveRoutes::CollectHourlyBonus, [&](const auto&) {
        protos::CollectHourlyBonusResponse answer;
        answer.set_received_tickets(waiting);
        answer.set_streak(3);
        *answer.mutable_next_collect_at() = Protocol::ToTimestamp(now + std::chrono::hours(2));
        return answer;
    });
    Begin();
    EXPECT_FALSE(tickets.Collect().Get());
    EXPECT_EQ(tickets.ReadyAt(), now + std::chrono::hours(1));

    // The device's clock is ahead of the server's.
    for (const int hoursLater : {1, 2}) {
        runtime.clock.SetUtcNow(now + std::chrono::hours(hoursLater) + std::chrono::minutes(1));
        const auto first = tickets.Collect(), second = tickets.Collect();
        Settle();
        EXPECT_EQ(first.Get().IsSuccessful(), waiting > 0);
        EXPECT_FALSE(second.Get()) << "a double tap";
        EXPECT_EQ(player.ticketDelta.Get(), waiting);
        waiting = 180;
    }
    EXPECT_EQ(tickets.Days(), 3);
    EXPECT_EQ(Count("incentive.collectHourlyBonus"), 2);
}

TEST_F(ServerRefereeTest, TotalsThatDidNotGetOutComeBeforeTheServersOwn) {
    told.mutable_player_data()->mutable_state()->set_match_level(7);
    Begin();
    server.isSilent = true;
    player.coins.Set(4321);
    referee.TellBalances();
    runtime.RunFrame();
    server.isSilent = false;
    server.HangUp();
    Settle();
    EXPECT_EQ(player.coins.Get(), 4321);
    EXPECT_EQ(told.player_data().currency().coins(), 4321);

    server.asked.clear();
    server.HangUp();
    Settle();
    EXPECT_EQ(Count("currencyCheats.setCurrencies"), 0) << "the server has heard all";
}

TEST_F(ServerRefereeTest, WhatHappensWhileTheServerTellsHowThePlayerStandsIsntLost) {
    server.MockRoute(StateRoutes::UpgradeSectionItem,
                     [](const auto&) { return protos::UpgradeSectionResponse(); });
    told.mutable_player_data()->mutable_state()->set_match_level(7);
    told.mutable_player_data()->mutable_currency()->set_coins(5000);
    Begin();
    server.HangUp();
    server.asked.clear();
    while (Count("startup.start") == 0) runtime.RunFrame();
    // The player is still at home.
    ASSERT_TRUE(Park::Instance().Build(0));
    player.coins.Add(70);
    referee.TellBalances();
    const int coins = player.coins.Get();
    Settle();
    EXPECT_EQ(player.coins.Get(), coins);
    EXPECT_EQ(told.player_data().currency().coins(), coins);
    EXPECT_EQ(Park::Instance().Stages(), 1);
}

TEST_F(ServerRefereeTest, BuildingsNeverCostTwice) {
    told.mutable_player_data()->mutable_state()->set_match_level(7);
    auto& coins = *told.mutable_player_data()->mutable_currency();
    coins.set_coins(1000);
    server.MockRoute(StateRoutes::UpgradeSectionItem, [&](const auto&) {
        coins.set_coins(std::max<std::int64_t>(0, coins.coins() - 300));
        return protos::UpgradeSectionResponse();
    });
    Begin();
    // The total gets there before the buildings, which leave one by one.
    player.coins.Set(400);
    referee.TellBuilt(0);
    referee.TellBuilt(1);
    referee.TellBalances();
    Settle();
    EXPECT_EQ(coins.coins(), 400);
    server.HangUp();
    Settle();
    EXPECT_EQ(player.coins.Get(), 400);
}

TEST_F(ServerRefereeTest, WhoPlaysOnElsewhereKeepsWhatTheyHaveThere) {
    told.mutable_player_data()->mutable_state()->set_match_level(7);
    Begin();
    server.isSilent = true;
    player.coins.Set(4321);
    referee.TellBalances();
    server.Kick();
    runtime.RunFrame();
    server.isSilent = false;
    told.mutable_player_data()->mutable_currency()->set_coins(9000);
    Settle();
    EXPECT_EQ(player.coins.Get(), 9000);
}

TEST_F(ServerRefereeTest, WhatIsBoughtIsGivenPaidAndTold) {
    std::vector<int> bought;
    server.MockRoute(InventoryRoutes::Buy, [&](const protos::BuyItemRequest& request) {
        bought.push_back(request.item());
        return protos::BuyItemResponse();
    });
    server.MockRoute(PreLevelPowerUpRoutes::Buy, [&](const protos::BuyPreLevelPowerUpRequest& request) {
        bought.push_back(request.type());
        return protos::BuyPreLevelPowerUpResponse();
    });
    server.MockRoute(Match3Routes::BuyMoreMoves,
                     [](const auto&) { return protos::Match3BuyMovesResponse(); });
    Begin();
    const struct {
        protos::AwardType goods;
        int price;
        std::function<int()> owned;
    } packs[] = {
        {protos::AWARD_DARTS, 2000, [&] { return player.darts.Get() - 3; }},
        {protos::AWARD_MALLETS, 4000, [&] { return player.mallets.Get() - 3; }},
        {protos::AWARD_PRE_LEVEL_BOMBS, 1500,
         [&] { return player.powerUpData.GetPowerUpBalance(PreLevelPowerUpType::Bomb); }},
    };
    for (const auto& [goods, price, owned] : packs) {
        player.tickets.Set(price - 1);
        const Engine::Result<> tooDear = TicketShop::BuyPack(goods);
        ASSERT_TRUE(Engine::ErrorAs<TooFewTickets>(tooDear.error())) << goods;
        EXPECT_EQ(Engine::ErrorAs<TooFewTickets>(tooDear.error())->missing, 1);
        EXPECT_EQ(owned(), 0);
        EXPECT_EQ(player.tickets.Get(), price - 1);

        player.tickets.Set(price + 5);
        EXPECT_TRUE(TicketShop::BuyPack(goods)) << goods;
        EXPECT_EQ(owned(), 3);
        EXPECT_EQ(player.tickets.Get(), 5);
    }
    Settle();
    EXPECT_EQ(bought, (std::vector<int>{protos::INVENTORY_DART, protos::INVENTORY_MALLET,
                                        protos::PreLevelPowerUpType_BOMB}));

    player.tickets.Set(1000);
    EXPECT_TRUE(TicketShop::BuyMoreMoves());
    EXPECT_EQ(player.tickets.Get(), 940);
    EXPECT_EQ(player.continueCount.Get(), 1) << "the next time costs more";
    Settle();
    EXPECT_EQ(Count("match3.buyMoreMoves"), 1);
}

}  // namespace
}  // namespace Game
