/*
 * Follows what visiting neighbours take from a player at home, away, and in runs without servers.
 * The news feed keeps two lists: Latest for visits the game has seen, and Untold for those the
 * player has yet to be told of. Count books a part of either in the fixture's tally, and the
 * expected coins are then compared with the player's. Time has to pass on the servers and in the
 * game alike, unless a test wants them apart.
 */
#include <map>

#include "game/park/news/NewsSource.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

// Somebody whom no other player knows. Whole days pass within a moment, here and for the servers.
class LonelyPlayerTest : public ServedPlay {
protected:
    void LetTimePass(std::chrono::minutes time) {
        // The servers are told in whole minutes. Their clock moves first and the game's by the
        // same amount after it, so the two still agree.
        Do("server wait " + std::to_string(time.count()));
        Engine::Clock::Current().Sleep(time);
    }
    // When the answer is there, all is that the server has said before.
    std::vector<NewsFeedAction> AskForNews() {
        const auto asking = NewsSource::Instance().GetNews();
        Until([&] { return asking.IsDone(); }, "the news");
        return asking.Get().value();
    }
    // The server tells of the next visit when it hears that the last was seen.
    void MeetAll() {
        std::size_t met = 0;
        do {
            // Noted before asking, so that a round in which no visit is added ends the loop.
            met = NewsFeed::Instance().Latest().size();
            AskForNews();
            GoOnUntil(IsHomeQuiet, "home after a visit");
        } while (NewsFeed::Instance().Latest().size() > met);
    }
    // The first ones of a list.
    void Count(const std::vector<NewsFeedAction>& visits, std::size_t count) {
        // The newest visits stand first, so the growth of a list is the number of entries to count
        // from its front.
        for (std::size_t i = 0; i < count; ++i) {
            ++kinds[visits[i].type];
            coins -= visits[i].raidedCoins;
        }
    }

    // How many visits of each kind since it was last cleared.
    std::map<NewsFeedActionType, int> kinds;
    // What the player should have. It isn't cleared with kinds, because raids go on being taken
    // from it.
    int coins = 0;
};

TEST_F(LonelyPlayerTest, NeighboursComeDayAndNight) {
    Begin(PlayLongAgo);
    GoHome();
    Until(IsHomeQuiet, "a quiet home");
    coins = Player().coins.Get();
    std::size_t visits = 0;
    for (int day = 1; day <= 3; ++day) {
        SCOPED_TRACE("day " + std::to_string(day));
        // An hour at home.
        const std::size_t before = NewsFeed::Instance().Latest().size();
        // Four quarters of an hour, with the visits met after each, so none is left for the day
        // elsewhere.
        for (int i = 0; i < 4; ++i) {
            LetTimePass(std::chrono::minutes(15));
            MeetAll();
        }
        const std::vector<NewsFeedAction> seen = NewsFeed::Instance().Latest();
        kinds.clear();
        Count(seen, seen.size() - before);
        visits += seen.size() - before;
        EXPECT_EQ(Player().coins.Get(), coins);

        // And the rest of the day elsewhere.
        Do("server hangup");
        LetTimePass(std::chrono::hours(23));
        Until([] { return !NewsFeed::Instance().Untold().empty(); }, "the news of the day");
        const std::vector<NewsFeedAction> told = NewsFeed::Instance().Untold();
        kinds.clear();
        Count(told, told.size());
        visits += told.size();
        EXPECT_EQ(kinds.size(), 2U) << "attacks and raids";
        Until([&] { return Do("state")["dialogs"].dump() == R"(["News"])"; }, "the dialog that tells them");
        GoOnUntil(IsHomeQuiet, "home after the news");
        // One may have come just then.
        const std::vector<NewsFeedAction> later = NewsFeed::Instance().Latest();
        // If 10 had been seen and there are 12 now, the first two are new. Those told in the
        // dialog were booked above and aren't among them.
        Count(later, later.size() - seen.size());
        visits += later.size() - seen.size();
        EXPECT_EQ(Player().coins.Get(), coins);

        EXPECT_GT(DamagedCount(), 0);
        Repair();
        // Read anew, as repairing may have changed the balance.
        coins = Player().coins.Get();
    }
    EXPECT_EQ(AskForNews().size(), visits) << "each was seen or told once";
    // The device has forgotten everything, so this balance comes from the server.
    Begin(Forget);
    EXPECT_EQ(Player().coins.Get(), coins) << "as the server knows it";
}

TEST_F(LonelyPlayerTest, WhoHasPlayedWithServersUntilNowMeetsNoBotsOfThatTimeWithoutThem) {
    Begin(PlayLongAgo);
    BeginAlone();
    clockAhead += std::chrono::days(5);
    Begin();
    GoHome();
    GoOnUntil(IsHomeQuiet, "home");
    // Two days in seconds. With the five before they make the seven that the servers have
    // accounted for.
    Do("away 172800");
    Do("step 0.1");
    clockAhead += std::chrono::days(2);
    Kill();
    BeginAlone();
    EXPECT_TRUE(NewsFeed::Instance().Untold().empty()) << "the servers had sent those of all seven days";

    Begin();
    GoHome();
    for (int run = 0; run < 2; ++run) {
        // The hours pass while the game runs, and clockAhead moves along so that the next run
        // doesn't take them for an absence.
        Engine::Clock::Current().Sleep(std::chrono::hours(8));
        Do("step 61");
        clockAhead += std::chrono::hours(8);
        const std::size_t visits = NewsFeed::Instance().Latest().size();
        Kill();
        BeginAlone();
        EXPECT_EQ(NewsFeed::Instance().Latest().size(), visits) << "the player was there";
    }

    // Until they are away.
    Do("quit");
    clockAhead += std::chrono::hours(8);
    BeginAlone();
    EXPECT_FALSE(NewsFeed::Instance().Untold().empty());
}

TEST_F(LonelyPlayerTest, WhatTheServersLostWhileTheyWereAwayIsntToldAsThePlayersLoss) {
    Begin(PlayLongAgo);
    GoHome();
    Do("result win 80 0 0");
    GoOnUntil(IsHomeQuiet, "a quiet home");
    const int shields = Player().shields.Get();
    ASSERT_GT(shields, 0);
    BeginAlone();
    coins = Player().coins.Get();
    // Moves the servers five days on while the game's own clock stays.
    ahead = std::chrono::days(5);
    Begin();
    Until(HasArrived, "the servers to know");
    EXPECT_EQ(Player().coins.Get(), coins);
    EXPECT_EQ(DamagedCount(), 0);
    const std::vector<NewsFeedAction> told = NewsFeed::Instance().Untold();
    Count(told, told.size());
    // Each shield lost stands for one failed attack: from 3 shields down to 1 there would be two,
    // and no other kind of visit may be told.
    EXPECT_EQ(kinds, (std::map<NewsFeedActionType, int>{
                         {NewsFeedActionType::ATTACK_FAILED, shields - Player().shields.Get()}}));
}

}  // namespace
}  // namespace Game
