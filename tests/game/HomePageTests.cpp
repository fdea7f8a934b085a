#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/ui/Input.h"
#include "game/park/HomeLocks.h"
#include "game/park/HomeSequence.h"
#include "game/park/news/Visitors.h"
#include "game/park/pages/NavBarController.h"
#include "game/scenes/BaseScene.h"
#include "game/scenes/Transition.h"
#include "game/startup/Startup.h"
#include "game/state/GainBook.h"
#include "game/state/GlobalManager.h"
#include "game/state/Lessons.h"
#include "protocol/client_notification.pb.h"
#include "protocol/reward.pb.h"

namespace Game {
namespace {

// Home with a park and a map, as a player without servers has it.
class HomePageTest : public testing::Test {
protected:
    HomePageTest() {
        Engine::Journal::Instance().Reset();
        Engine::Journal::Instance().SetEcho(false);
        Lessons::Skip(Lessons::Which::All, runtime.preferences);
        runtime.preferences.Set("matchLevel", 6);
        Prepare(runtime);
        runtime.world.LoadScene("BusinessScene");
        runtime.RunFor(2);
        park = Pages().Current();
        map = park + 1;
    }

    ScrollerController& Pages() { return *runtime.world.FindOfType<ScrollerController>(); }
    NavBarController& Bar() { return *runtime.world.FindOfType<NavBarController>(); }
    int Turn(int page) {
        Bar().OnNavBarButtonClicked(page);
        runtime.RunFor(0.3);
        return Pages().Current();
    }
    // Over the middle of the park. The finger may come back a part of the way.
    int Swipe(float way, float back = 0) {
        const Engine::Vec2 start = Engine::Screen::Current().Size() * 0.5f;
        auto& input = Engine::Input::Current();
        const Engine::Vec2 end = start + Engine::Vec2(way, 0);
        input.Press(1, start);
        runtime.RunFrame();
        for (const float share : {0.3f, 0.6f, 1.0f}) {
            input.Move(1, start + (end - start) * share);
            runtime.RunFrame();
        }
        input.Move(1, end - Engine::Vec2(back, 0));
        runtime.RunFrame();
        input.Release(1, end - Engine::Vec2(back, 0));
        runtime.RunFor(0.3);
        return Pages().Current();
    }

    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    int park = 0, map = 0;
};

TEST_F(HomePageTest, ATapOrAFingerTurnsThePagesAndTheirEndsHold) {
    const Engine::SceneObject& meters = *runtime.world.Find("/Interface/Safe/Top");
    const float place = meters.Position().x;
    EXPECT_EQ(Turn(map), map);
    EXPECT_TRUE(Pages().Pages()[map]->Object().IsActive());
    EXPECT_FALSE(meters.IsActive()) << "what can't be seen can't be pressed";
    EXPECT_EQ(Turn(park), park);
    EXPECT_TRUE(meters.IsActive());
    EXPECT_NEAR(meters.Position().x, place, 0.001);

    EXPECT_EQ(Swipe(-300), map);
    int last = map;
    while (Swipe(-300) > last) ++last;
    EXPECT_EQ(Pages().Current(), last) << "there is nothing beyond";
    Turn(map);
    for (const float back : {-300.0f, -250.0f, -320.0f}) {
        EXPECT_EQ(Swipe(-300, back), map) << "it was put back";
        Turn(map);
    }
    EXPECT_EQ(Swipe(300), park);

    Turn(map);
    Engine::Input::Current().PressKey(Engine::Input::backKey);
    runtime.RunFor(0.5);
    EXPECT_EQ(Pages().Current(), park);
}

TEST_F(HomePageTest, ThePlayerMayLeaveWhileHomeIsStillComingIn) {
    const auto placeOf = [&](const char* part) { return runtime.world.Find(part)->Position().x; };
    const float left = placeOf("/Interface/Safe/Left"), bottom = placeOf("/Interface/Safe/Bottom");
    runtime.world.LoadScene("BusinessScene");
    runtime.RunFor(0.2);
    Pages().Show(map);
    runtime.RunFor(1);
    Pages().ShowHome();
    runtime.RunFor(1);
    EXPECT_NEAR(placeOf("/Interface/Safe/Left"), left, 0.001);
    EXPECT_NEAR(placeOf("/Interface/Safe/Bottom"), bottom, 0.001);
}

TEST_F(HomePageTest, WhoWasLedAwayIsShownTheWayBack) {
    const Engine::SceneObject& finger = *runtime.world.Find("/Interface/Safe/Bar")->Find("Finger");
    Turn(map);
    runtime.RunFor(4);
    EXPECT_FALSE(finger.IsActive()) << "they came by themselves";
    Turn(park);
    Pages().Pages()[map]->Open();
    runtime.RunFor(1);
    EXPECT_FALSE(finger.IsActive());
    runtime.RunFor(2);
    EXPECT_TRUE(finger.IsActive());
    Turn(park);
    EXPECT_FALSE(finger.IsActive());
}

TEST_F(HomePageTest, NothingTurnsWhileAPageComesOrTheParkWantsThePlayer) {
    Bar().OnNavBarButtonClicked(map);
    runtime.RunFrame();
    Bar().OnNavBarButtonClicked(park);
    runtime.RunFor(0.3);
    EXPECT_EQ(Pages().Current(), map);
    EXPECT_EQ(Turn(park), park);

    auto& locks = *runtime.world.FindOfType<HomeLocks>();
    locks.Lock("show", HomeLock::BottomBar);
    EXPECT_EQ(Turn(map), park);
    EXPECT_EQ(Swipe(-300), park);
    locks.Unlock("show");
    // The park is what the build menu is about, and stays in reach.
    Popup* menu = BaseScene::CurrentScene->OpenPopup("park/BuildMenu");
    ASSERT_TRUE(menu);
    runtime.RunFor(0.5);
    EXPECT_EQ(Swipe(-300), park);
    menu->Close();
    runtime.RunFor(0.5);
    EXPECT_EQ(Turn(map), map);
}

TEST_F(HomePageTest, WhatIsDueAsAPageTurnsWaitsUntilThePlayerIsBack) {
    runtime.preferences.Set("enterNameFtueComplete", 0);
    runtime.world.LoadScene("BusinessScene");
    runtime.RunFor(2);
    const HomeSequence& sequence = *runtime.world.FindOfType<HomeSequence>();
    runtime.world.Find("/Interface/Safe/Bar/Tabs/Map")->Get<NavBarTab>()->Button().Press();
    runtime.RunFrame();
    GlobalManager::Instance().playerData.matchLevel.Set(5);
    runtime.RunFor(1);
    EXPECT_EQ(Pages().Current(), map);
    EXPECT_FALSE(sequence.Current()) << "it would lie over the map, and ask for what is at home";
    Turn(park);
    EXPECT_TRUE(sequence.Current());
}

TEST_F(HomePageTest, ARaidIsToldUntilThePlayerHasHadTheTimeToReadIt) {
    GainBook().Correct(protos::AWARD_COINS, 50000);
    const auto isTold = [&] {
        return runtime.world.Find("/Interface/Safe/Top")->Find("RaidBalloon")->IsActive();
    };
    const auto comeBy = [] {
        protos::PlayerRaidedNotification raid;
        raid.set_stolen(700);
        Visitors::Instance().Announce(raid);
    };
    const auto open = [](const char* dialog) {
        return [dialog] { BaseScene::CurrentScene->OpenPopup(dialog); };
    };
    const auto close = [] { BaseScene::CurrentScene->Popups().CloseAll(); };
    const auto changeScenes = [] { Transition::LoadLevelBehind("kit/LoadingTip", "BusinessScene", 0.6f); };
    const struct {
        const char* name;
        std::function<void()> leave, comeBack;
        double away;
        bool isToldAgain;
    } cases[] = {
        {"another page", [&] { Turn(map); }, [&] { Turn(park); }, 4, true},
        {"a dialog", open("park/Menu"), close, 4, true},
        {"a dialog for a moment", open("park/Menu"), close, 1, false},
        {"the build menu, above which it can be read", open("park/BuildMenu"), close, 4, false},
        {"the cover of a scene that comes", changeScenes, [] {}, 3, true},
    };
    for (const auto& [name, leave, comeBack, away, isToldAgain] : cases) {
        SCOPED_TRACE(name);
        comeBy();
        runtime.RunFor(0.2);
        ASSERT_TRUE(isTold());
        leave();
        runtime.RunFor(away);
        comeBack();
        runtime.RunFor(std::max(0.6, 3 - away));
        EXPECT_EQ(isTold(), isToldAgain);
        runtime.RunFor(4);
        EXPECT_FALSE(isTold()) << "they have read it";
    }

    comeBy();
    for (int homecoming = 0; homecoming < 5; ++homecoming) {
        runtime.RunFor(0.4);
        changeScenes();
        runtime.RunFor(1.5);
    }
    EXPECT_FALSE(Visitors::Instance().Next()) << "who is always quick isn't told of it for ever";
}

TEST_F(HomePageTest, AFingerTurnsNoPageUnderALessonThatHasComeMeanwhile) {
    runtime.preferences.Set("enterNameFtueComplete", 0);
    runtime.world.LoadScene("BusinessScene");
    runtime.RunFor(2);
    const Engine::Vec2 start = Engine::Screen::Current().Size() * 0.5f;
    auto& input = Engine::Input::Current();
    const auto moveTo = [&](float way) {
        input.Move(1, start + Engine::Vec2(way, 0));
        runtime.RunFrame();
    };
    input.Press(1, start);
    runtime.RunFrame();
    for (const float way : {50.0f, 100.0f}) moveTo(way);
    GlobalManager::Instance().playerData.matchLevel.Set(5);
    runtime.RunFor(1);
    ASSERT_TRUE(runtime.world.FindOfType<HomeSequence>()->Current()) << "the park hasn't moved";
    for (const float way : {0.0f, -150.0f, -300.0f}) moveTo(way);
    EXPECT_TRUE(Pages().IsAtHome());
    input.Release(1, start - Engine::Vec2(300, 0));
    runtime.RunFor(1);
    EXPECT_TRUE(Pages().IsAtHome());
}

}  // namespace
}  // namespace Game
