#include "game/level/LevelFinish.h"

#include "engine/core/Format.h"
#include "game/level/LevelReport.h"
#include "game/match3/board/EndSequences.h"
#include "game/state/AnalyticsHandler.h"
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
        board->ending.goldAwarded = 1000;
        board->ending.postMatchEnergyCollected = 60;
    }

    Game::PlayerData& player = Game::GlobalManager::Instance().playerData;
};

TEST_F(LevelFinishTest, AWinPaysWithTheBetAndFillsOpenBins) {
    LevelFinish(*scene).Win();
    EXPECT_EQ(player.matchLevel.Balance(), 13);
    EXPECT_EQ(player.coinDelta.Balance(), 2000);
    EXPECT_EQ(player.ticketDelta.Balance(), 60);
    EXPECT_EQ(player.shieldsBinLevelDelta.Balance(), 20);
    EXPECT_EQ(player.attackBinLevelDelta.Balance(), 14);
    EXPECT_EQ(player.raidBinLevelDelta.Balance(), 0);
    EXPECT_EQ(player.chanceBinLevelDelta.Balance(), 0);
    EXPECT_TRUE(player.triggerM3RackUp);

    player.matchLevel.Set(830);
    LevelFinish(*scene).Win();
    EXPECT_EQ(player.matchLevel.Balance(), 1);
}

TEST_F(LevelFinishTest, AWinIsSafeBeforeItsShowIsOver) {
    LevelFinish finish(*scene);
    finish.SecureWin();
    EXPECT_EQ(player.matchLevel.Balance(), 12) << "until the show is over";
    board->ending.postMatchEnergyCollected = 75;
    board->gameState.collectedCandies[CandyColor::Green] = 14;
    // If the game ends now, this is what the next run does.
    const auto expectWin = [this](int tickets, int shields) {
        EXPECT_EQ(player.matchLevel.Balance(), 13);
        EXPECT_EQ(player.coinDelta.Balance(), 2000);
        EXPECT_EQ(player.ticketDelta.Balance(), tickets);
        EXPECT_EQ(player.shieldsBinLevelDelta.Balance(), shields);
        EXPECT_TRUE(player.triggerM3RackUp);
    };
    LevelFinish::BookSecuredWin();
    expectWin(60, 20);
    LevelFinish::BookSecuredWin();
    expectWin(60, 20);

    player.matchLevel.Set(12);
    finish.Win();
    expectWin(75, 28);
    LevelFinish::BookSecuredWin();
    expectWin(75, 28);
}

TEST_F(LevelFinishTest, ABetChosenAfterTheLossDoesNotMultiplyIt) {
    LevelFinish finish(*scene);
    player.lastBet.Set(3);
    finish.Lose(true);
    EXPECT_EQ(player.shieldsBinLevelDelta.Balance(), 20);
}

TEST_F(LevelFinishTest, WhoLeavesALostLevelKeepsItsPiecesAndWhoTriesAgainDoesNot) {
    LevelFinish(*scene).Lose(false);
    EXPECT_EQ(player.shieldsBinLevelDelta.Balance(), 0);
    LevelFinish(*scene).Lose(true);
    EXPECT_EQ(player.shieldsBinLevelDelta.Balance(), 20);
    EXPECT_EQ(player.matchLevel.Balance(), 12);
    EXPECT_EQ(player.coinDelta.Balance(), 0);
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

TEST_F(LevelFinishTest, PrizesAreToldByWhatTheyHold) {
    protos::PlayerAwards prize;
    auto& chest = *prize.add_awards();
    chest.set_type(protos::AWARD_CHEST);
    chest.mutable_chest_data()->set_chest_id(12);
    auto& inside = *chest.mutable_chest_data()->add_content();
    inside.set_type(protos::AWARD_COINS);
    inside.set_quantity(500);
    AnalyticsHandler::Parameters parameters;
    AnalyticsHandler::GetPrizeParameters(prize, parameters);
    EXPECT_EQ(parameters["chestId"], "12");
    EXPECT_EQ(parameters["Coins"], "500");
    EXPECT_EQ(parameters["Tickets"], "0");
    EXPECT_EQ(parameters.Size(), 10u);
}

TEST(GameplayTestTest, ReadsItsTaskFromANumber) {
    using Automation::GameplayTest;
    EXPECT_EQ(GameplayTest::GetLevel(3120042), 42);
    EXPECT_EQ(GameplayTest::GetReplays(3120042), 12);
    EXPECT_EQ(GameplayTest::GetFireStreak(3120042), 3);
    EXPECT_EQ(GameplayTest::GetLevel(0), 1);
    EXPECT_EQ(GameplayTest::GetReplays(0), 1);
    EXPECT_EQ(GameplayTest::GetFireStreak(9000000), 4);
}

}  // namespace
}  // namespace Rivoze::Source::Match3
