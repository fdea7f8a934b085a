#include "game/level/LevelFinish.h"

#include <gmock/gmock.h>

#include "engine/core/Format.h"
#include "game/level/LevelReport.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/pools/PoolSets.h"
#include "game/server/LocalReferee.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GainBook.h"
#include "game/tools/GameplayTest.h"
#include "protocol/reward.pb.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {
namespace {

class LevelFinishTest : public BoardTest {
protected:
    LevelFinishTest() {
        // Shields and attacks are open, raids and the arcade aren't.
        player.matchLevel.Set(12);
        player.lastBet.Set(2);
        board->gameState.collectedCandies[CandyColor::Green] = 10;
        board->gameState.collectedCandies[CandyColor::Yellow] = 7;
        board->gameState.collectedCandies[CandyColor::Red] = 5;
        board->gameState.collectedCandies[CandyColor::Blue] = 3;
        board->ending.coinsAwarded = 1000;
        board->ending.ticketsAwarded = 60;
    }

    using FiredPowerUps = decltype(Game::LevelResult::firedPowerUps);
    // What daily tasks and the popcorn party count.
    FiredPowerUps Fired() const {
        struct Witness : Game::LocalReferee {
            void SecureWin(const Game::LevelResult& result) override { fired = result.firedPowerUps; }
            FiredPowerUps fired;
        };
        auto appointed = std::make_unique<Witness>();
        const Witness& witness = *appointed;
        Game::Referee::Appoint(std::move(appointed));
        LevelFinish(*scene).SecureWin();
        return witness.fired;
    }

    Game::PlayerData& player = Game::GlobalManager::Instance().playerData;
};

TEST_F(LevelFinishTest, AWinPaysWithTheBetAndFillsOpenBins) {
    LevelFinish(*scene).Win();
    EXPECT_EQ(player.matchLevel.Get(), 13);
    EXPECT_EQ(player.coinDelta.Get(), 2000);
    EXPECT_EQ(player.ticketDelta.Get(), 60);
    EXPECT_EQ(player.shieldsBinLevelDelta.Get(), 20);
    EXPECT_EQ(player.attackBinLevelDelta.Get(), 14);
    EXPECT_EQ(player.raidBinLevelDelta.Get(), 0);
    EXPECT_EQ(player.arcadeBinLevelDelta.Get(), 0);
    EXPECT_TRUE(player.triggerM3RackUp.Get());

    player.matchLevel.Set(830);
    LevelFinish(*scene).Win();
    EXPECT_EQ(player.matchLevel.Get(), 831) << "what levels have opened stays open";
}

TEST_F(LevelFinishTest, AWinIsSafeBeforeItsShowIsOver) {
    LevelFinish finish(*scene);
    finish.SecureWin();
    EXPECT_EQ(player.matchLevel.Get(), 12) << "until the show is over";
    board->ending.ticketsAwarded = 75;
    board->gameState.collectedCandies[CandyColor::Green] = 14;
    // If the game ends now, this is what the next run does.
    const auto expectWin = [this](int tickets, int shields) {
        EXPECT_EQ(player.matchLevel.Get(), 13);
        EXPECT_EQ(player.coinDelta.Get(), 2000);
        EXPECT_EQ(player.ticketDelta.Get(), tickets);
        EXPECT_EQ(player.shieldsBinLevelDelta.Get(), shields);
        EXPECT_TRUE(player.triggerM3RackUp.Get());
    };
    Game::Referee::Instance().FinishLastRunsLevel();
    expectWin(60, 20);
    Game::Referee::Instance().FinishLastRunsLevel();
    expectWin(60, 20);

    player.matchLevel.Set(12);
    finish.Win();
    expectWin(75, 28);
    Game::Referee::Instance().FinishLastRunsLevel();
    expectWin(75, 28);
}

TEST_F(LevelFinishTest, WhoSkipsTheShowGetsItsTicketsWithTheBet) {
    const auto goal = std::make_shared<CollectCandyGoal>();
    goal->candyType = CandyColor::Red;
    goal->amount = 3;
    std::vector<int> paid;
    for (const auto& [bet, flying, goesOff] :
         {std::tuple(1, 0, false), {3, 0, false}, {1, 2, false}, {1, 0, true}}) {
        player.lastBet.Set(bet);
        Game::GlobalManager::Instance().rewardsManager.CollectDeltas();
        Play({"bgbg", "rgrb", "grgb"}, {goal});
        Engine::Randoms::Current().Seed(5);
        ASSERT_TRUE(board->input.Swap({1, 1}, {1, 0}));
        runtime.RunFor(6);
        EXPECT_EQ(scene->gameState, M3GameStates::BonusMode);
        for (int i = 0; i < flying; ++i) {
            board->collection.FlyCollectedObjectToGoal(
                board->flyingObjectPools->Take("Ticket"),
                {.kind = FlightKind::BonusTicket, .goal = board->display->TicketsTarget()});
        }
        for (Powerup* powerup : board->pieces.GetPowerups()) {
            if (goesOff) powerup->SetDamageLock(Locks::consecutive, true);
        }
        runtime.input.Press(1, {540, 960});
        runtime.RunFor(0.2);
        EXPECT_TRUE(board->ending.HasSkipped());
        paid.push_back(player.ticketDelta.Get());
        runtime.input.Release(1, {540, 960});
    }
    EXPECT_GT(paid[0], 0);
    EXPECT_EQ(paid[1], 4 * paid[0]);
    EXPECT_EQ(paid[2], paid[0] + 2) << "those that fly have been won";
    EXPECT_EQ(paid[3], paid[0]) << "a blast has just reached the special pieces";
}

TEST_F(LevelFinishTest, WhoeverIsAboutToLeaveKeepsALevelThatIsWonMeanwhile) {
    const auto goal = std::make_shared<CollectCandyGoal>();
    goal->candyType = CandyColor::Red;
    goal->amount = 3;
    Play({"bgbg", "rgrb", "grgb"}, {goal}, true);
    ASSERT_TRUE(board->input.Swap({1, 1}, {1, 0}));
    const Engine::Handle<Game::Popup> question(scene->OpenPopup("level/popups/QuitLevel"));
    runtime.RunFor(2.5);
    EXPECT_FALSE(question) << "its answer would come too late";
    scene->GiveUp();
    runtime.RunFor(10);
    EXPECT_EQ(player.matchLevel.Get(), 13);
}

TEST_F(LevelFinishTest, TheShowPaysForEachMoveThatIsLeft) {
    const auto goal = std::make_shared<CollectCandyGoal>();
    goal->candyType = CandyColor::Red;
    goal->amount = 3;
    player.lastBet.Set(1);
    for (const auto& [moves, isSkipped] : {std::pair(100, false), {7, true}}) {
        SCOPED_TRACE(isSkipped ? "skipped while some fly to their candies" : "more than there are candies");
        Game::GlobalManager::Instance().rewardsManager.CollectDeltas();
        Play({"bgbg", "rgrb", "grgb"}, {goal}, true);
        board->currentLimit = moves + 1;
        ASSERT_TRUE(board->input.Swap({1, 1}, {1, 0}));
        while (board->currentLimit >= moves) runtime.RunFor(0.02);
        runtime.RunFor(0.3);
        if (isSkipped) runtime.input.Press(1, {540, 960});
        int seconds = 0;
        while (scene->gameState != M3GameStates::GameOver && ++seconds < 60) runtime.RunFor(1);
        runtime.input.Release(1, {540, 960});
        EXPECT_LE(seconds, 12);
        EXPECT_GE(player.ticketDelta.Get(), moves) << "each brings one at least";
        const auto [rockets, tnts, colorOrbs, wingedBombs] = Fired();
        EXPECT_GE(rockets + tnts + colorOrbs + wingedBombs, std::min(moves, 7));
    }
}

TEST_F(LevelFinishTest, WhatGoesOffInAPairWasFiredToo) {
    for (const auto& [pair, orbs, rockets, tnts, wingedBombs] : {std::tuple("OO", 2, 0, 0, 0),
                                                                 {"OT", 1, 0, 0, 0},
                                                                 {"HO", 1, 0, 0, 0},
                                                                 {"OW", 1, 0, 0, 0},
                                                                 {"Or", 1, 0, 0, 0},
                                                                 {"HV", 0, 2, 0, 0},
                                                                 {"TH", 0, 1, 1, 0},
                                                                 {"VT", 0, 1, 1, 0},
                                                                 {"TT", 0, 0, 2, 0},
                                                                 {"WT", 0, 0, 1, 1},
                                                                 {"HW", 0, 1, 0, 1},
                                                                 {"WW", 0, 0, 0, 2}}) {
        Play({"bgybbyg", "ybgrybb", "bgybbyg", "yrgbyrb", pair + std::string("ybbyg")});
        ASSERT_TRUE(board->input.Swap({0, 0}, {1, 0})) << pair;
        Rest();
        const FiredPowerUps fired = Fired();
        EXPECT_EQ(fired.colorOrbs, orbs) << pair;
        // An orb makes more of the other.
        if (orbs > 0) continue;
        EXPECT_EQ(fired.rockets, rockets) << pair;
        EXPECT_EQ(fired.tnts, tnts) << pair;
        EXPECT_EQ(fired.wingedBombs, wingedBombs) << pair;
    }
}

TEST_F(LevelFinishTest, RocketsThatAnotherMeetsWereFiredToo) {
    // One lies along its way, and one across.
    Play({"bgybbyg", "ybgrybb", "bgybbyg", "yrgbyrb", "HgyHbVg"});
    board->input.Tap({0, 0});
    Rest();
    EXPECT_EQ(Fired().rockets, 3);
}

TEST_F(LevelFinishTest, MovesLeftAreSeenToComeThoughAFrameHangs) {
    const auto goal = std::make_shared<CollectCandyGoal>();
    goal->candyType = CandyColor::Red;
    goal->amount = 3;
    Play({"bgbg", "rgrb", "grgb"}, {goal}, true);
    ASSERT_TRUE(board->input.Swap({1, 1}, {1, 0}));
    runtime.RunFor(2);
    const auto leaveInOneFrame = [this] {
        const int before = board->currentLimit;
        runtime.RunFrame();
        return before - board->currentLimit;
    };
    for (int frame = 0; frame < 600 && leaveInOneFrame() == 0; ++frame) continue;
    runtime.clock.SetFrameStep(std::chrono::seconds(1));
    EXPECT_LE(leaveInOneFrame(), 4);
}

TEST_F(LevelFinishTest, ABetChosenAfterTheLossDoesNotMultiplyIt) {
    LevelFinish finish(*scene);
    player.lastBet.Set(3);
    finish.Lose(true);
    EXPECT_EQ(player.shieldsBinLevelDelta.Get(), 20);
}

TEST_F(LevelFinishTest, WhoLeavesALostLevelKeepsItsPiecesAndWhoTriesAgainDoesNot) {
    LevelFinish(*scene).Lose(false);
    EXPECT_EQ(player.shieldsBinLevelDelta.Get(), 0);
    LevelFinish(*scene).Lose(true);
    EXPECT_EQ(player.shieldsBinLevelDelta.Get(), 20);
    EXPECT_EQ(player.matchLevel.Get(), 12);
    EXPECT_EQ(player.coinDelta.Get(), 0);
}

// Who evaluates the events counts on every one of their parameters.
TEST_F(LevelFinishTest, EventsAboutALevelAreComplete) {
    Engine::Journal::Instance().TakeNew();
    LevelReport report(*scene);
    report.SendEnterLevelAnalytic();
    report.SendFinishLevelAnalytic(true, false);
    report.SendBonusSequenceAnalytic();
    std::string told;
    for (const auto& entry : Engine::Journal::Instance().TakeNew()) {
        if (entry.kind == Engine::Journal::Kind::Analytics)
            told += Engine::Format("{0} {1}, ", entry.text.substr(0, entry.text.find(' ')),
                                   std::ranges::count(entry.text, '='));
    }
    EXPECT_EQ(told,
              "EnterLevel 23, Inventory 20, TutorialFunnelStep 4, FinishLevel 71, Inventory 20, "
              "BonusSequence 27, ");
}

TEST_F(LevelFinishTest, ALostLevelHasCostItsFeeAndReportsNothingOfTheOneBefore) {
    Game::GlobalManager::Instance().entryFee.entryFeePaid = 85;
    Play({"bgb", "grg"});
    Engine::Journal::Instance().TakeNew();
    LevelReport(*scene).SendFinishLevelAnalytic(false, true);
    const std::string told = Engine::Journal::Instance().TakeNew().front().text;
    EXPECT_THAT(told, testing::HasSubstr(" tickets=85 "));
    EXPECT_THAT(told, testing::HasSubstr(" coins=0 "));
}

TEST_F(LevelFinishTest, PrizesAreToldByWhatTheyHold) {
    protos::PlayerAwards prize;
    auto& chest = *prize.add_awards();
    chest.set_type(protos::AWARD_CHEST);
    chest.mutable_chest_data()->set_chest_id(12);
    for (const int coins : {200, 500}) {
        auto& inside = *chest.mutable_chest_data()->add_content();
        inside.set_type(protos::AWARD_COINS);
        inside.set_quantity(coins);
    }
    AnalyticsHandler::Parameters parameters;
    AnalyticsHandler::GetPrizeParameters(prize, parameters);
    EXPECT_EQ(parameters["chestId"], "12");
    EXPECT_EQ(parameters["Coins"], "500") << "the later one of a kind";
    EXPECT_EQ(parameters["Tickets"], "0");
    EXPECT_EQ(parameters.Size(), 10u);
}

TEST(GameplayTestTest, ReadsItsTaskFromANumber) {
    using Automation::GameplayTest;
    EXPECT_EQ(GameplayTest::GetLevel(3120042), 42);
    EXPECT_EQ(GameplayTest::GetReplays(3120042), 12);
    EXPECT_EQ(GameplayTest::GetStreak(3120042), 3);
    EXPECT_EQ(GameplayTest::GetLevel(0), 1);
    EXPECT_EQ(GameplayTest::GetReplays(0), 1);
    EXPECT_EQ(GameplayTest::GetStreak(9000000), 4);
}

}  // namespace
}  // namespace Rivoze::Source::Match3
