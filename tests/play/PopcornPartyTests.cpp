#include "game/events/popcorn/PopcornParty.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

struct PopcornPartyPlayTest : ServedPlay {
    PopcornPartyPlayTest() {
        hasEvents = true;
        onlyEvent = FeatureNames::PopcornParty;
        ahead = TimeUntil("meter-fill");
    }

    void Win(int powerUps) {
        EnterLevel("press CloseButton");
        const int before = Party().Total();
        Do("win 0 0 0 0 " + std::to_string(powerUps));
        Until([before] { return Party().Total() > before; }, "the popcorn");
    }
    static int CoinsIn(const WaitingPrizes::Milestone& milestone) {
        int coins = 0;
        for (const Gain& gain : ContentsOf(milestone.prize)) {
            if (gain.kind == protos::AWARD_COINS) coins += gain.amount;
        }
        return coins;
    }
    // Each run of the game has its own.
    static PopcornParty& Party() { return PopcornParty::Instance(); }
};

TEST_F(PopcornPartyPlayTest, TheMachineFillsAndPaysEachPrizeOnce) {
    Begin(PlayLongAgo);
    GoHome();
    CollectAll();
    const std::vector<WaitingPrizes::Milestone> prizes = Party().Milestones();
    ASSERT_EQ(prizes.size(), 5u);

    // Less than a prize takes just counts at the button.
    Win(prizes[0].total - 1);
    CollectAll();
    Until([&] { return Party().Count() == prizes[0].total - 1; }, "what flies there");

    // One level passes two lines, and its answer gets lost.
    const int before = Coins();
    Do("server cut match3.finish");
    Win(prizes[1].total);
    Kill();
    Begin();
    GoHome();
    CollectAll();
    EXPECT_EQ(Coins(), before + CoinsIn(prizes[0]) + CoinsIn(prizes[1]));

    // Full is full.
    const int beforeLast = Coins();
    Win(prizes[4].total);
    CollectAll();
    EXPECT_EQ(Coins(), beforeLast + CoinsIn(prizes[2]) + CoinsIn(prizes[3]) + CoinsIn(prizes[4]));
    EXPECT_FALSE(Party().IsOn());
}

}  // namespace
}  // namespace Game
