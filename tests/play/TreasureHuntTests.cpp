#include "game/events/hunt/TreasureHunt.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

struct TreasureHuntPlayTest : ServedPlay {
    TreasureHuntPlayTest() {
        hasEvents = true;
        onlyEvent = FeatureNames::TreasureHunt;
    }

    void LetBegin() {
        Do("server event treasure-hunt");
        Do("server hangup");
        Until([] { return Hunt().IsOn(); }, "the event");
        GetQuiet();
    }
    void GetQuiet() {
        TryUntil({"press ContinueButton", "press CollectButton", "press CloseButton"}, IsHomeQuiet, "home");
    }
    void BeginHunt() {
        Begin([](Engine::PreferenceStore& device) {
            PlayLongAgo(device);
            device.Set("matchLevel", 50);
        });
        GoHome();
        LetBegin();
    }
    // Each run of the game has its own.
    static TreasureHunt& Hunt() { return TreasureHunt::Instance(); }
};

TEST_F(TreasureHuntPlayTest, EachIslandPaysOnceWhereverTheGameEnds) {
    BeginHunt();
    ASSERT_EQ(Hunt().Milestones().size(), 5u);
    const int island = Hunt().Milestones()[0].total;
    const int treasure = ContentsOf(Hunt().Milestones()[0].prize).front().amount;
    constexpr int wayOfAWin = 20;

    TryUntil(
        {"press TreasureHunt"}, [this] { return !Do("state")["dialogs"].empty(); }, "the islands");
    Do("step 1");
    Do("press Treasure");
    Do("step 0.5");
    EXPECT_GT(std::ranges::count(Do("texts")["texts"], "1,000"), 0) << "a treasure tells what it holds";
    GetQuiet();

    for (int way = wayOfAWin; way < island; way += wayOfAWin) {
        EnterLevel("press CloseButton");
        Do("win 0 0 0 0 0");
        GetQuiet();
        Until([way] { return Hunt().Total() == way; }, "the boat");
    }
    // The answer that brings the treasure gets lost.
    Do("server cut treasureHunt.claim");
    EnterLevel("press CloseButton");
    const int before = Coins();
    Do("win 0 0 0 0 0");
    Until([] { return Scene() == "BusinessScene"; }, "home");
    const int ofTheLevel = Coins() - before;
    Until([island] { return Hunt().Total() == island; }, "the island");
    Kill();
    Begin();
    GoHome();
    GetQuiet();
    EXPECT_EQ(Coins(), before + ofTheLevel + treasure);
}

TEST_F(TreasureHuntPlayTest, ATreasureCountsWhenItIsSeenToLand) {
    BeginHunt();
    const auto isOpen = [this] { return Do("state")["dialogs"].dump().find("Rewards") != std::string::npos; };
    while (!isOpen()) {
        Do("result win");
        TryUntil(
            {"press ContinueButton"}, [&] { return isOpen() || IsHomeQuiet(); }, "home");
    }
    const int before = Player().coins.Get();
    GetQuiet();
    EXPECT_EQ(Player().coins.Get(), before + ContentsOf(Hunt().Milestones()[0].prize).front().amount);
}

}  // namespace
}  // namespace Game
