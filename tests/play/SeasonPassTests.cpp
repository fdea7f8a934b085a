/*
 * Plays seasons of the pass against a live server process and checks that gifts reach the player
 * once, whether they are claimed, left behind at the season's end or caught by a killed game. The
 * fixture lets in only this event. A test goes home, starts a season with LetBegin, notes a
 * balance, provokes the loss, and compares the balance after the next season or run.
 */
#include "game/events/WaitingPrizes.h"
#include "game/events/season/SeasonPass.h"
#include "protocol/configuration.pb.h"
#include "protocol/routes/ConfigurationRoutes.h"
#include "tests/play/Belongings.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

using Lane = SeasonPass::Lane;
using Gift = SeasonPass::Gift;

struct SeasonPassPlayTest : ServedPlay {
    SeasonPassPlayTest() {
        // Begin hands both fields to the new run, so they have to be set before it is called.
        hasEvents = true;
        onlyEvent = FeatureNames::SeasonPass;
    }

    static void ComeFarEnough(Engine::PreferenceStore& device) {
        // PlayLongAgo sets matchLevel to 40, so the 60 has to come after it.
        PlayLongAgo(device);
        device.Set("matchLevel", 60);
    }
    void LetBegin() {
        Do("server event season-pass");
        Do("server hangup");
        // IsOn alone would hold at once if a season were already running, so the run's number,
        // read before the first frame of waiting, has to change too.
        Until([run = Pass().Run()] { return Pass().IsOn() && Pass().Run() != run; }, "the season");
        CollectAll();
    }
    void BeginWithAllGifts() {
        Begin(ComeFarEnough);
        GoHome();
        LetBegin();
        Do("ask battlePassCheats.buy");
        Do("ask battlePassCheats.setPoints {\"value\":100000}");
        CollectAll();
    }
    void Win() {
        EnterLevel("press CloseButton");
        const int before = Pass().Points();
        Do("win");
        Until([before] { return Pass().Points() > before; }, "the points");
        CollectAll();
    }
    static int Greeting() { return static_cast<int>(Pass().PrizeOf(0, Lane::Free).quantity()); }
    // Tickets that have yet to land count as well, so the sum stays the same while they do.
    static int Tickets() { return Player().tickets.Get() + Player().ticketDelta.Get(); }
    // Each run of the game has its own.
    static SeasonPass& Pass() { return SeasonPass::Instance(); }
};

TEST_F(SeasonPassPlayTest, GiftsAreClaimedOnceAndTheRestComesWithTheNextSeason) {
    Begin(ComeFarEnough);
    GoHome();
    LetBegin();
    ASSERT_EQ(Pass().Milestones().size(), 31);
    EXPECT_EQ(Pass().Count(), 1) << "a greeting";
    // Four wins bring 40 points, ten each on average, and open a second gift.
    for (int level = 0; level < 4; ++level) Win();
    EXPECT_EQ(Pass().Points(), 40);
    EXPECT_EQ(Pass().Count(), 2);

    // The season ends before anything was claimed.
    const int tickets = Tickets();
    const int greeting = Greeting();
    ASSERT_GT(greeting, 0);
    LetBegin();
    EXPECT_EQ(Pass().Points(), 0);
    EXPECT_EQ(Tickets(), tickets + greeting);

    // The answer to a claim gets lost, and the game with it.
    const int before = Tickets();
    const int next = Greeting();
    // The drop has to be ordered before the claim is made. No frame runs between Collect and the
    // check, so the gift counts as collected without any answer.
    Do("server drop battlePass.claim");
    Pass().Collect(0, Lane::Free);
    EXPECT_EQ(Pass().StateOf(0, Lane::Free), Gift::Collected);
    Do("step 0.5");
    Kill();
    Begin();
    GoHome();
    CollectAll();
    // A claim that was honoured twice would show here as before + 2 * next.
    EXPECT_EQ(Tickets(), before + next);
    Do("server hangup");
    CollectAll();
    EXPECT_EQ(Tickets(), before + next) << "both sides know the same";
}

// Totals don't hold the arcade's tokens, and the server gives none for what the game hands out by itself.
TEST_F(SeasonPassPlayTest, TokensThatWereLeftBehindStayThePlayers) {
    BeginWithAllGifts();
    const int before = Player().arcadeCoins.Get();
    LetBegin();
    const int tokens = Player().arcadeCoins.Get();
    EXPECT_EQ(tokens, before + 30);
    Do("step 0.5");
    Kill();
    Begin();
    GoHome();
    EXPECT_EQ(Player().arcadeCoins.Get(), tokens) << "the server knows of them";
}

TEST_F(SeasonPassPlayTest, WhatWasLeftBehindComesWholeThoughTheGameDiesAsItIsHandedOut) {
    BeginWithAllGifts();
    // Home would hand it out before the server knows that it has come.
    EnterLevel("press CloseButton");
    Belongings due = Belongings::Now();
    Do("server event season-pass");
    Do("server hangup");
    Until([] { return WaitingPrizes::Instance().Has("season-pass"); }, "what was left behind");
    const auto hearing = ServerWrapper::Ask(Rivoze::Server::Routes::ConfigurationRoutes::GetConfigs, {});
    Until([&] { return hearing.IsDone(); }, "the server");
    // No frame runs between Collect and Kill, so the prize has left the waiting ones but nothing
    // more is done with it. Its awards are read after the run is gone.
    const auto prize = WaitingPrizes::Instance().Collect("season-pass");
    Kill();
    for (const protos::PlayerAward& award : prize->awards.awards()) due += award;
    Begin();
    GoHome();
    CollectAll();
    EXPECT_EQ(Belongings::Now(), due);
}

}  // namespace
}  // namespace Game
