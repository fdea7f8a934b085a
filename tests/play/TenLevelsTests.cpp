#include "game/level/GameScene.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/GameBoard.h"
#include "game/park/Park.h"
#include "game/park/building/BuildMenuController.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

using Rivoze::Source::Match3::GameScene;

class TenLevelsTest : public ServedPlay {
protected:
    // What the player has got and paid, whatever went wrong on the way. The park tells what it has cost.
    struct Story {
        int level = 1, tickets = 7000, coins = 1800;
    } story;

    static int PriceOfSection() {
        const Park& park = Park::Instance();
        int sum = 0;
        for (const Rules::SectionItem& item : park.Section().sectionItems) {
            for (int level = 0; level < park.Buildings()[item.index].level; ++level)
                sum += item.buildLevels[level].coinCost;
        }
        return sum;
    }
    void ExpectStory(const std::string& when) {
        EXPECT_EQ(Player().matchLevel.Get(), story.level) << when;
        EXPECT_EQ(Player().tickets.Get(), story.tickets) << when;
        EXPECT_EQ(Player().coins.Get(), story.coins - PriceOfSection()) << when;
    }

    // The host is listened to.
    static constexpr const char* touch = "touch 540 4";

    void Win(const std::string& troubleInLevel = "") {
        const int fee = GlobalManager::Instance().entryFee.GetEntryFee();
        const GameScene& scene = EnterLevel(touch);
        if (!troubleInLevel.empty()) Do(troubleInLevel);
        EXPECT_EQ(Do("autoplay 50")["won"], true);
        story.tickets += scene.gameBoard->ending.ticketsAwarded - fee;
        story.coins += scene.gameBoard->ending.coinsAwarded;
        ++story.level;
    }
    void Collect() {
        TryUntil(
            {"press ContinueButton", "press CollectButton"},
            [&] { return Player().matchLevel.Get() == story.level && HasArrived(); }, "the gains");
    }
    void Build(int stages) {
        const auto isMenuOpen = [] {
            return static_cast<bool>(Engine::World::Current().FindOfType<BuildMenuController>());
        };
        TryUntil({"press ContinueButton", "press Build", touch}, isMenuOpen, "the menu");
        // A longer loss of the connection loads home anew, without the menu.
        TryUntil(
            {"press Build", "press BuildButton"}, [&] { return Park::Instance().Stages() >= stages; },
            "buildings");
        TryUntil(
            {"press CloseButton"}, [&] { return !isMenuOpen(); }, "home");
    }
};

TEST_F(TenLevelsTest, WhateverGoesWrongBothSidesHoldWhatTheLevelsPaidAndCost) {
    Begin(SkipLessons);
    GoHome();
    Build(1);
    const char *killed = "the game is killed", *stopped = "server stop";
    for (const char* trouble :
         {"server slow 0", "server lose match3.start", "server cut match3.finish", stopped, killed,
          "server cut match3.start", "server lose match3.finish", "server fail match3.finish",
          "server refuse match3.finish", "server slow 0.2"}) {
        SCOPED_TRACE(trouble);
        if (trouble == killed) {
            Win();
            Kill();
            Begin();
            GoHome();
        } else if (trouble == stopped) {
            Win(stopped);
        } else {
            Do(trouble);
            Win();
        }
        Collect();
        ExpectStory("after the level");
        if (HasFailure()) return;
        if (story.level != 4 && story.level != 8) continue;
        // While nobody hears of it.
        Do(stopped);
        Build(story.level - 1);
        Until(HasArrived, "the buildings to be booked");
        ExpectStory("after building");
    }
    const int stages = Park::Instance().Stages();
    Begin(Forget);
    ExpectStory("as the server knows it");
    EXPECT_EQ(Park::Instance().Stages(), stages);
}

TEST_F(TenLevelsTest, ASectionPaysOnceAlsoWhereTheGameEndsBeforeItsChestIsOpen) {
    story = {.level = 7, .coins = 20000};
    Begin([&](Engine::PreferenceStore& device) {
        SkipLessons(device);
        device.Set("newUserFtueComplete", 1);
        device.Set("matchLevel", story.level);
        device.Set("coins", story.coins);
    });
    GoHome();
    Build(Park::Instance().Section().Stages());
    story.coins -= PriceOfSection();
    const auto awards = Park::Instance().Section().completionAwards;
    Kill();
    Begin();
    GoHome();
    TryUntil(
        {"press Chest", "press CollectButton"},
        [] { return Park::Instance().Place().park == 1 && HasArrived(); }, "the next park");
    for (const Rules::CompletionAward& award : awards) {
        if (award.type == "Coins") story.coins += award.quantity;
        if (award.type == "Tickets") story.tickets += award.quantity;
    }
    ExpectStory("once the chest is open");
    Begin(Forget);
    ExpectStory("as the server knows it");
    EXPECT_EQ(Park::Instance().Place(), (Rules::ParkPlace{1, 0}));
}

}  // namespace
}  // namespace Game
