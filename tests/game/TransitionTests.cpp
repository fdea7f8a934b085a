/*
 * Follows scene changes on a hand-driven clock, between small scenes written to a test folder.
 * Plain changes go through Transition, which draws a coloured cover, and the first fixture reads
 * that cover's opacity. Animated ones go through a registry of controllers that outlives the scene
 * it came with; a controller plays one animation to hide the old scene, loads the next and plays
 * another to show it. In both, a call made while the screen is still being hidden is ignored, and
 * one made after the change is followed.
 */
#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/ui/Canvas.h"
#include "game/scenes/PersistentAnimatedTransitionController.h"
#include "game/scenes/SceneComponents.h"
#include "game/scenes/SceneTransition.h"
#include "game/scenes/Transition.h"
#include "tests/support/TestFolder.h"

namespace Game {
namespace {

using Engine::Clock;
using Engine::Journal;
using Engine::Runtime;
using Engine::SceneObject;

class TransitionTest : public testing::Test {
protected:
    TransitionTest() {
        Journal::Instance().Reset();
        Journal::Instance().SetEcho(false);
        RegisterSceneComponents(runtime.componentTypes);
        for (const char* scene : {"Park", "Level", "Arcade"})
            folder.Write("scenes/" + std::string(scene) + ".json", "[]");
    }

    std::string SceneName() { return runtime.world.ActiveSceneName(); }
    // How much of the screen the cover hides; none when there is no cover.
    std::optional<float> Cover() {
        const SceneObject* cover = runtime.world.Find("/Transition/Color");
        if (!cover) return std::nullopt;
        return cover->Get<Engine::Image>()->GetColor().a;
    }
    std::string LastError() {
        // TakeNew hands over what came since the last call, so a second error can be told from the
        // first.
        const auto said = Journal::Instance().TakeNew();
        return said.empty() ? "" : said.back().text;
    }

    TestFolder folder;
    Runtime runtime{{Clock::Source::Hand, {folder.path}}};
};

TEST_F(TransitionTest, TheSceneChangesBehindACoverThatGoesAgain) {
    // The duration of 1 s splits into 0.5 s to cover and 0.5 s to uncover. At 0.25 s the cover is
    // half way to 0.8, at 0.4.
    Transition::LoadLevel("Park", 1, {0, 0, 0, 0.8f});
    runtime.RunFor(0.25);
    EXPECT_NEAR(*Cover(), 0.4f, 0.03f);
    // Pressed twice.
    Transition::LoadLevel("Level", 1, {});
    // At 0.52 s the cover stands at its full 0.8, but the scene has not changed. It does so within
    // the next tenth, when the cover has only begun to fade.
    runtime.RunFor(0.27);
    EXPECT_EQ(Cover(), 0.8f);
    EXPECT_EQ(SceneName(), "");
    runtime.RunFor(0.1);
    EXPECT_EQ(SceneName(), "Park");
    EXPECT_GT(*Cover(), 0.6f);
    runtime.RunFor(0.5);
    EXPECT_EQ(Cover(), std::nullopt);
    EXPECT_EQ(SceneName(), "Park");
}

TEST_F(TransitionTest, TheNextChangeMayBeginWhileTheCoverGoes) {
    Transition::LoadLevel("Park", 1, {});
    // At 0.7 s Park is there and the cover is fading, so the next call counts, unlike the second
    // press in the test before.
    runtime.RunFor(0.7);
    Transition::LoadLevel("Level", 0, {});
    runtime.RunFor(0.2);
    EXPECT_EQ(SceneName(), "Level");
    runtime.RunFor(0.5);
    EXPECT_EQ(Cover(), std::nullopt);
}

TEST_F(TransitionTest, ASceneThatCannotBeLoadedDoesNotLeaveTheScreenCovered) {
    folder.Write("templates/Way.json",
                 R"({ "SceneTransition": { "sceneReference": "Nowhere", "duration": 0.2 } })");
    runtime.templates.Make("Way").Call("PerformTransition");
    runtime.RunFor(0.5);
    EXPECT_EQ(Cover(), std::nullopt);
    EXPECT_EQ(LastError(), "Scene 'Nowhere' can't be loaded: scenes/Nowhere: there is no such file");
}

class AnimatedTransitionTest : public TransitionTest {
protected:
    AnimatedTransitionTest() {
        // Shutting takes 0.2 s and Opening 0.3 s, so a whole change takes a little over 0.5 s; the
        // waits in the tests are measured against that.
        folder.Write("animators/Doors.json", R"({ "states": { "Rest": {},
            "Shutting": { "clip": "shut", "length": 0.2 }, "Opening": { "clip": "open", "length": 0.3 } },
            "transitions": [ { "to": "Shutting", "trigger": "In" }, { "to": "Opening", "trigger": "Out" } ] })");
        // Old and Raid share one identifier, and the tests find Raid's doors moving, so the later
        // one in the list answers to it. Raid's asset reference names a scene that does not exist
        // and leaves nextScene to decide; Arcade's names a real one, which wins over Level.
        folder.Write("scenes/Start.json", R"([ { "name": "Transitions",
            "PersistentAnimatedTransitionController": { "transitions": ["Old", "Raid", "Arcade"] },
            "children": [
                { "name": "Old", "AnimatorAnimatedTransitionController": { "identifier": "RaidTransition" } },
                { "name": "Raid", "AnimatorAnimatedTransitionController": {
                    "identifier": "RaidTransition", "nextScene": "Level", "nextSceneAssetReference": "Nowhere",
                    "animator": "Doors", "animatorRoot": "Doors", "enableAndDisableAnimatorRoot": true,
                    "transitionInAnimationStateName": "Shutting", "transitionOutAnimationStateName": "Opening" },
                  "children": [ { "name": "Doors", "active": false, "Animator": { "controller": "Doors" } } ] },
                { "name": "Arcade", "IntroOutroAnimatorsAnimatedTransitionController": {
                    "identifier": "ArcadeTransition", "nextScene": "Level", "nextSceneAssetReference": "Arcade",
                    "introAnimator": "Intro", "introAnimatorRoot": "Intro",
                    "outroAnimator": "Outro", "outroAnimatorRoot": "Outro", "useAnimatorTriggers": true,
                    "transitionInTrigger": "In", "transitionOutTrigger": "Out",
                    "transitionInAnimation": "shut", "transitionOutAnimation": "open" },
                  "children": [ { "name": "Intro", "active": false, "Animator": { "controller": "Doors" } },
                                { "name": "Outro", "active": false, "Animator": { "controller": "Doors" } } ] } ] },
            { "name": "Other", "SetFps": { "fps": 30 } } ])");
        runtime.world.LoadScene("Start");
        runtime.RunFor(0.1);
        top = runtime.world.Find("/Transitions");
        for (const auto& transition : Registry().transitions)
            transition->OnTransitionEnd.AddListener([this] { ++ends; });
    }

    static PersistentAnimatedTransitionController& Registry() {
        return PersistentAnimatedTransitionController::Instance();
    }
    bool IsShown(const char* path) { return top->Find(path)->IsActive(); }

    Engine::Handle<SceneObject> top;
    int ends = 0;
};

TEST_F(AnimatedTransitionTest, OneAnimatorHidesTheOldSceneAndShowsTheNext) {
    EXPECT_EQ(runtime.screen.targetFrameRate, 30) << "what stands beside one that stays is created, too";
    Registry().Transition("RaidTransition");
    EXPECT_TRUE(IsShown("Raid/Doors"));
    runtime.RunFor(0.15);
    EXPECT_EQ(SceneName(), "Start");
    EXPECT_TRUE(Transition::IsUnderWay()) << "nothing may come up that nobody would see";
    // At 0.3 s the scene has changed and Opening still has about 0.2 s to go. IsUnderWay is false
    // again although OnTransitionEnd has not fired: it covers the hiding and the load, not the
    // showing.
    runtime.RunFor(0.15);
    EXPECT_EQ(SceneName(), "Level");
    EXPECT_FALSE(Transition::IsUnderWay());
    EXPECT_TRUE(IsShown("Raid/Doors"));
    EXPECT_EQ(ends, 0);
    runtime.RunFor(0.35);
    EXPECT_FALSE(IsShown("Raid/Doors"));
    EXPECT_EQ(ends, 1);

    // A path is reduced to the name of its scene, here Park.
    Registry().TransitionTo("RaidTransition", "Assets/Scenes/Park.scene");
    runtime.RunFor(1);
    EXPECT_EQ(SceneName(), "Park");
    Registry().TransitionTo("RaidTransition", "Nowhere");
    runtime.RunFor(1);
    EXPECT_FALSE(IsShown("Raid/Doors")) << "the screen must not stay covered";
    // Counts the first change, the one to Park and the failed one: a scene that cannot be loaded
    // still ends its transition.
    EXPECT_EQ(ends, 3);
}

TEST_F(AnimatedTransitionTest, EachHalfMayHaveItsOwnAnimatorAndTheCatalogsSceneComesFirst) {
    Registry().Transition("ArcadeTransition");
    EXPECT_TRUE(IsShown("Arcade/Intro"));
    runtime.RunFor(0.3);
    EXPECT_EQ(SceneName(), "Arcade");
    EXPECT_FALSE(IsShown("Arcade/Intro"));
    EXPECT_TRUE(IsShown("Arcade/Outro"));
    runtime.RunFor(0.4);
    EXPECT_FALSE(IsShown("Arcade/Outro"));
    EXPECT_EQ(ends, 1);
}

TEST_F(AnimatedTransitionTest, OneThatIsCalledBeforeTheLastHasEndedKeepsNobodyFromTheNext) {
    for (const double moment : {0.1, 0.25, 0.3, 0.45}) {
        Registry().TransitionTo("RaidTransition", "Level");
        runtime.RunFor(moment);
        // Pressed twice, it leads to one scene.
        const std::string expected = SceneName() == "Level" ? "Park" : "Level";
        Registry().TransitionTo("RaidTransition", "Park");
        runtime.RunFor(1.2);
        EXPECT_EQ(SceneName(), expected) << "after " << moment << " s";
        Registry().TransitionTo("RaidTransition", "Arcade");
        runtime.RunFor(1);
        EXPECT_EQ(SceneName(), "Arcade") << "after " << moment << " s";
        EXPECT_FALSE(Transition::IsUnderWay()) << "home would show nothing any more";
        EXPECT_FALSE(IsShown("Raid/Doors"));
    }
}

TEST_F(AnimatedTransitionTest, WhoeverLeadsElsewhereMeanwhileIsFollowed) {
    Registry().TransitionTo("RaidTransition", "Level");
    runtime.RunFor(0.1);
    // Stop comes at 0.1 s, before the scene would change, so Level does not replace Park later and
    // the doors are put away.
    Transition::Stop();
    EXPECT_FALSE(Transition::IsUnderWay());
    runtime.world.LoadScene("Park");
    runtime.RunFor(1);
    EXPECT_EQ(SceneName(), "Park");
    EXPECT_FALSE(IsShown("Raid/Doors"));
}

TEST_F(AnimatedTransitionTest, OneThatNobodyKnowsIsLogged) {
    // An unknown identifier gives back something already done, so a caller that waits for it goes
    // straight on.
    EXPECT_TRUE(Registry().Transition("Teleport").IsDone());
    EXPECT_EQ(LastError(), "Called transition for unregistered transition controller with id Teleport.");
    EXPECT_TRUE(Registry().TransitionTo("Teleport", "Park").IsDone());
    EXPECT_EQ(LastError(), "Called transitionTo for unregistered transition controller with id Teleport.");
}

}  // namespace
}  // namespace Game
