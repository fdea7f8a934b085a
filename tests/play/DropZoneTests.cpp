/*
 * Checks that the first crate of the event shows what it holds and pays it once, even if the game
 * ends just after the win that earns it. The test reads the promised coins from the first
 * milestone, wins three levels and then restarts the game again and again to compare the balance.
 */
#include "game/events/dropzone/DropZone.h"
#include "game/ui/NumberText.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

struct DropZonePlayTest : ServedPlay {
    DropZonePlayTest() {
        hasEvents = true;
        onlyEvent = FeatureNames::DropZone;
    }

    void Win() {
        EnterLevel("press CloseButton");
        Do("win");
    }
};

TEST_F(DropZonePlayTest, ACrateComesDownOnceWhereverTheGameEnds) {
    Begin(PlayLongAgo);
    GoHome();
    Do("server event drop-zone");
    Do("server hangup");
    Until([] { return DropZone::Instance().IsOn(); }, "the event");
    TryUntil({"press CloseButton"}, IsHomeQuiet, "home after the first look");
    const auto& crate = DropZone::Instance().Milestones().front().prize.awards(0).chest_data().content(0);
    // Kept as a number of its own, since the game that owns the milestones is ended further down.
    const int promised = static_cast<int>(crate.quantity());
    ASSERT_GT(promised, 0);
    TryUntil(
        {"press DropZone"}, [this] { return !Do("state")["dialogs"].empty(); }, "the crates");
    Do("step 1");
    Do("press Crate");
    Do("step 0.5");
    EXPECT_NE(Do("texts").dump().find(NumberText(promised)), std::string::npos)
        << "a crate tells what it holds";
    TryUntil({"press CloseButton"}, IsHomeQuiet, "home");

    for (int wins = 0; wins < 2; ++wins) Win();
    const int before = Coins();
    // Only the third win is disturbed. The streak has to reach 3 all the same before the game is
    // killed.
    Do("server cut match3.finish");
    Win();
    Until([] { return DropZone::Instance().Total() == 3; }, "the streak");
    Kill();
    Begin();
    GoHome();
    TryUntil({"press ContinueButton", "press CollectButton", "press Button", "press CloseButton"},
             IsHomeQuiet, "the crate");
    EXPECT_EQ(Coins(), before + promised);
    // A second restart would show a crate that is paid again, and the last Begin, with the
    // device's memory cleared, shows the server's own count.
    Kill();
    Begin();
    GoHome();
    Until(IsHomeQuiet, "home");
    EXPECT_EQ(Coins(), before + promised);
    Begin(Forget);
    EXPECT_EQ(Player().coins.Get(), before + promised) << "as the server knows it";
}

}  // namespace
}  // namespace Game
