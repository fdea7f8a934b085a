#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/park/HomeLocks.h"
#include "game/park/HomeSequence.h"
#include "game/startup/Startup.h"
#include "game/state/GlobalManager.h"

namespace Game {
namespace {

// Due as often as it says, and shown for a tenth of a second.
struct Step : HomeStep {
    int timesDue = 0, timesShown = 0;
    bool fails = false, letsPlayerGoOn = false, isInvitation = false, mustBeSeen = false;
    bool isHeldUp = false;  // by its server

    bool IsDue() const override { return timesDue > 0 && !isHeldUp; }
    bool MustBeSeen() const override { return timesDue > 0 && mustBeSeen; }
    Engine::Routine Show() override {
        ++timesShown;
        if (fails) throw std::runtime_error("no such dialog");
        co_await Engine::Seconds(0.1);
        --timesDue;
    }
    bool LetsPlayerGoOn() const override { return letsPlayerGoOn; }
    bool IsInvitation() const override { return isInvitation; }
};

TEST(HomeSequenceTest, ShowsOneAfterTheOtherAndAFailingStepKeepsNobodyElse) {
    Engine::Journal::Instance().SetEcho(false);
    Engine::Runtime runtime({Engine::Clock::Source::Hand, {}});
    auto& controls = runtime.world.Create("Controls").Add<Engine::CanvasGroup>();
    auto& list = runtime.world.Create("Sequence");
    const auto add = [&](const char* name) -> Step& { return list.AddChild(name).Add<Step>(); };
    Step &broken = add("Broken"), &urgent = add("Urgent"), &idle = add("Idle");
    broken.fails = true;
    broken.timesDue = 1;
    urgent.timesDue = 2;
    idle.timesDue = 1;
    idle.letsPlayerGoOn = true;
    auto& sequence = list.Add<HomeSequence>();
    sequence.controls = controls;

    runtime.RunFor(0.1);
    EXPECT_EQ(broken.timesShown, 1);
    EXPECT_EQ(sequence.Current(), &urgent);
    EXPECT_FALSE(controls.interactable);
    EXPECT_EQ(idle.timesShown, 0);
    runtime.RunFor(0.2);
    EXPECT_EQ(urgent.timesShown, 2);
    EXPECT_EQ(sequence.Current(), &idle);
    EXPECT_TRUE(controls.interactable);
    runtime.RunFor(0.2);
    EXPECT_EQ(sequence.Current(), nullptr);
    EXPECT_EQ(broken.timesShown, 1) << "what failed isn't tried again and again";

    // What comes up while home belongs to the player is shown as well.
    urgent.timesDue = 1;
    runtime.RunFor(0.05);
    EXPECT_EQ(sequence.Current(), &urgent);

    // What began now would go with this home.
    Engine::Token reload = HomeSequence::reloads.Take();
    urgent.timesDue = 2;
    runtime.RunFor(0.3);
    EXPECT_EQ(urgent.timesShown, 3);
    reload.reset();
    runtime.RunFor(0.05);
    EXPECT_EQ(urgent.timesShown, 4);
}

TEST(HomeSequenceTest, InvitesToOneThingBetweenTwoLevels) {
    Engine::Runtime runtime({Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}});
    Prepare(runtime);
    int lessons = 0, friends = 0, prizes = 0;
    const auto visitHome = [&] {
        auto& list = runtime.world.Create("Sequence");
        Step& lesson = list.AddChild("Lesson").Add<Step>();
        Step& friendly = list.AddChild("Friends").Add<Step>();
        Step& prize = list.AddChild("Prize").Add<Step>();
        lesson.isInvitation = friendly.isInvitation = true;
        lesson.timesDue = lessons == 0 ? 1 : 0;
        friendly.timesDue = prize.timesDue = 1;
        list.Add<HomeSequence>().controls = list.Add<Engine::CanvasGroup>();
        runtime.RunFor(1);
        lessons += lesson.timesShown;
        friends += friendly.timesShown;
        prizes += prize.timesShown;
        list.Destroy();
        runtime.RunFrame();
    };
    visitHome();
    EXPECT_EQ(std::tuple(lessons, friends, prizes), std::tuple(1, 0, 1));
    // Back from the arcade, say.
    visitHome();
    EXPECT_EQ(std::tuple(lessons, friends, prizes), std::tuple(1, 0, 2));
    PlayerData& player = GlobalManager::Instance().playerData;
    player.lastMatchLevelPlayed.Set(831);
    visitHome();
    EXPECT_EQ(std::tuple(lessons, friends, prizes), std::tuple(1, 1, 3));
    player.lastRoundPlayed.Set(1);
    visitHome();
    EXPECT_EQ(std::tuple(lessons, friends, prizes), std::tuple(1, 2, 4));
}

TEST(HomeSequenceTest, NobodyGetsPastWhatMustBeSeenAndNobodyWaitsForAllElse) {
    Engine::Runtime runtime({Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}});
    Prepare(runtime);
    auto& list = runtime.world.Create("Sequence");
    Step& coins = list.AddChild("Coins").Add<Step>();
    Step& raid = list.AddChild("Raid").Add<Step>();
    coins.letsPlayerGoOn = raid.mustBeSeen = raid.isHeldUp = true;
    coins.timesDue = raid.timesDue = 1;
    auto& sequence = list.Add<HomeSequence>();
    auto& controls = list.Add<Engine::CanvasGroup>();
    sequence.controls = controls;

    runtime.RunFor(0.05);
    EXPECT_EQ(sequence.Current(), &coins);
    EXPECT_TRUE(controls.interactable) << "what shines answers";
    EXPECT_TRUE(sequence.HurryToWhatMustBeSeen());
    runtime.RunFor(2);
    EXPECT_EQ(sequence.Current(), nullptr);
    raid.isHeldUp = false;
    runtime.RunFor(0.05);
    EXPECT_EQ(sequence.Current(), &raid);
    EXPECT_FALSE(sequence.HurryToWhatMustBeSeen()) << "it is there";
    runtime.RunFor(0.15);
    EXPECT_EQ(sequence.Current(), &coins) << "now there is time for them";

    raid.timesDue = 1;
    raid.isHeldUp = true;
    EXPECT_TRUE(sequence.HurryToWhatMustBeSeen());
    runtime.RunFor(15);
    EXPECT_FALSE(sequence.HurryToWhatMustBeSeen()) << "a server that never answers keeps nobody for good";
}

// Hides home's buttons, and fails before it has shown anything.
struct FailingShow : HomeStep {
    Engine::Handle<Engine::SceneObject> buttons;

    bool IsDue() const override { return true; }
    Engine::Routine Show() override { co_await ShowWithout({buttons}, Fail()); }
    static Engine::Routine Fail() {
        co_await Engine::Seconds(0.1);
        throw std::runtime_error("no such dialog");
    }
};

TEST(HomeSequenceTest, WhatAFailingStepHasHiddenComesBack) {
    Engine::Journal::Instance().SetEcho(false);
    Engine::Runtime runtime({Engine::Clock::Source::Hand, {}});
    Engine::SceneObject& buttons = runtime.world.Create("Buttons");
    auto& list = runtime.world.Create("Sequence");
    list.AddChild("Step").Add<FailingShow>().buttons = buttons;
    list.Add<HomeSequence>().controls = buttons.Add<Engine::CanvasGroup>();
    runtime.RunFor(0.05);
    EXPECT_FALSE(buttons.IsActiveSelf());
    runtime.RunFor(0.15);
    EXPECT_TRUE(buttons.IsActiveSelf());
}

TEST(HomeLocksTest, HoldAsLongAsAnybodyHasThem) {
    Engine::Runtime runtime({Engine::Clock::Source::Hand, {}});
    auto& wallet = runtime.world.Create("Wallet").Add<Engine::CanvasGroup>();
    auto& bar = runtime.world.Create("Bar").Add<Engine::CanvasGroup>();
    auto& locks = runtime.world.Create("Home").Add<HomeLocks>();
    locks.wallet = wallet;
    locks.bottomBar = bar;
    const auto areOpen = [&] { return std::pair(wallet.interactable, bar.interactable); };
    locks.Lock("party", HomeLock::All);
    locks.Lock("arcade", HomeLock::Wallet);
    EXPECT_EQ(areOpen(), std::pair(false, false));
    locks.Lock("party", HomeLock::BottomBar);
    locks.Unlock("arcade");
    EXPECT_EQ(areOpen(), std::pair(true, false));
    EXPECT_FALSE(locks.HasLock(HomeLock::All));
    locks.Unlock("party");
    locks.Unlock("party");
    EXPECT_EQ(areOpen(), std::pair(true, true));
}

}  // namespace
}  // namespace Game
