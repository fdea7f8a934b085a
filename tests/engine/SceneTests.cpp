/*
 * Runs small scenes, templates and animations in a Runtime whose data folder the tests fill with
 * JSON. Components report their hooks and operations as lines in one global list, which the tests
 * compare after a chosen number of frames, so the order of the lines is part of what is tested.
 * The list and the journal are shared by the whole program, and the fixture therefore clears both
 * before each test.
 */
#include <gtest/gtest.h>

#include "engine/animation/AnimationDisableOnComplete.h"
#include "engine/animation/SyncSpineAnim.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Debugger.h"
#include "engine/data/ReadData.h"
#include "engine/frame/Runtime.h"
#include "engine/scene/AutoLoadSingleton.h"
#include "engine/scene/DataEvent.h"
#include "engine/ui/AnimationHelper.h"
#include "tests/support/TestFolder.h"

namespace Engine {
namespace {

using Lines = std::vector<std::string>;

Lines told;

// Fields are what data may set by name, and operations are what events in data may call, such as
// "Child:Say=hello" or an animation's [0.25, "Say", "half open"]. An Optional field may be left
// out without Check reporting it.
struct Teller : Component {
    static auto Fields() {
        return Members<&Teller::name, &Teller::partner, Optional(&Teller::rival), &Teller::onDone>();
    }
    static auto Operations() { return Members<&Teller::Say, &Teller::Shout, &Teller::Count>(); }

    std::string name = "?";
    Handle<Teller> partner, rival;
    DataEvent onDone;

    void Say(const std::string& what) { told.push_back(name + " says " + what); }
    void Count(int number) { told.push_back(name + " counts to " + std::to_string(number)); }
    void Shout() { told.push_back(name + " shouts"); }

    void WhenCreated() override { told.push_back(name + " created"); }
    void WhenEnabled() override { told.push_back(name + " enabled"); }
    void FirstFrame() override { told.push_back(name + " first frame"); }
    void EveryFrame() override { told.push_back(name + " frame"); }
    void WhenDisabled() override { told.push_back(name + " disabled"); }
    void WhenDestroyed() override { told.push_back(name + " destroyed"); }
};

class SceneTest : public testing::Test {
protected:
    SceneTest() {
        told.clear();
        Journal::Instance().Reset();
        Journal::Instance().SetEcho(false);
        runtime.componentTypes.Add<Teller>();
    }

    void Write(const std::string& file, const std::string& text) { folder.Write(file, text); }
    void PutAnimator(const std::string& name, const std::string& json) {
        runtime.animatorControllers.Put(
            name, std::make_shared<AnimatorController>(AnimatorController::Read(name, ParseJson(json))));
    }
    static Lines Told() { return std::exchange(told, {}); }

    // Must stay above runtime, which is given this path and is destroyed first.
    TestFolder folder;
    Runtime runtime{{Clock::Source::Hand, {folder.path}}};
};

TEST_F(SceneTest, AComponentLivesThroughItsHooksInOrder) {
    SceneObject& object = runtime.world.Create("Object");
    // Hidden first, so that Add calls no hook and the name is set before the first one reports it.
    object.SetActive(false);
    object.Add<Teller>().name = "A";
    EXPECT_EQ(Told(), Lines{});
    object.SetActive(true);
    EXPECT_EQ(Told(), (Lines{"A created", "A enabled"}));
    runtime.RunFrame();
    EXPECT_EQ(Told(), (Lines{"A first frame", "A frame"}));
    // Shown again, the component is enabled once more, but it is not created anew and has no
    // second first frame. The frame run while it is hidden adds no line.
    object.SetActive(false);
    runtime.RunFrame();
    object.SetActive(true);
    runtime.RunFrame();
    EXPECT_EQ(Told(), (Lines{"A disabled", "A enabled", "A frame"}));
    const Handle<SceneObject> handle = object;
    object.Destroy();
    // Destroy waits for the frame: the component still gets its EveryFrame, then it is disabled
    // and destroyed, and the handle goes empty.
    EXPECT_TRUE(handle);
    runtime.RunFrame();
    EXPECT_EQ(Told(), (Lines{"A frame", "A disabled", "A destroyed"}));
    EXPECT_FALSE(handle);
}

TEST_F(SceneTest, ATemplateIsCopiedWithItsFieldsAndItsInnerReferences) {
    Write("templates/Pair.json", R"({
        "Teller": { "name": "parent", "partner": "Child", "onDone": ["Child:Say=hello", ":Shout"] },
        "children": [ { "name": "Child", "position": [1, 2], "Teller": { "name": "child", "partner": ".." } } ] })");
    Write("templates/Changed.json", R"({ "template": "Pair", "scale": 2,
        "children": [ { "part": "Child", "Teller": { "name": "other" } }, { "name": "More" } ] })");

    const Template<Teller> name("Changed");
    // Works on the original that the copies are made from: no hook runs on it, and a copy made
    // afterwards carries the new name.
    name->name = "set on the original";
    EXPECT_EQ(Told(), Lines{});
    Teller& copy = name.Make();
    EXPECT_EQ(Told(), (Lines{"set on the original created", "set on the original enabled", "other created",
                             "other enabled"}));
    SceneObject* child = copy.Object().Find("Child");
    ASSERT_NE(child, nullptr);
    // "Child" and ".." lead to the objects of this copy, not to those of the original.
    EXPECT_EQ(copy.partner, child->Get<Teller>());
    EXPECT_EQ(child->Get<Teller>()->partner, &copy);
    // The child's [1, 2] is doubled by the scale of its parent.
    EXPECT_EQ(child->Position(), Vec3(2, 4));
    EXPECT_NE(copy.Object().Find("More"), nullptr);
    // Calls in the order of the data: "Child:Say=hello" goes to the child, and ":Shout", with no
    // object named, to the copy itself.
    copy.onDone();
    EXPECT_EQ(Told(), (Lines{"other says hello", "set on the original shouts"}));
}

TEST_F(SceneTest, ABrokenTemplateNamesFileAndPlaceAndIsReplacedByAStandIn) {
    // Pairs of a faulty template and the message it must give, which leads with the place in the
    // data: a bad scale in the second child, named B, gives "children[1].B.scale".
    const std::pair<const char*, const char*> faults[] = {
        {R"({ "Teller": { "nome": "x" } })", "Teller.nome: nothing of this name exists"},
        {R"({ "Tailor": {} })", "Tailor: there is no such component"},
        {R"({ "children": [ {}, { "name": "B", "scale": "big" } ] })",
         "children[1].B.scale: two or three numbers belong here: [x, y, z]"},
        {R"({ "children": [ { "part": "B" } ] })", "children[0]: there is no part 'B' to change"},
        {R"({ "children": [ { "name": "B" }, { "name": "B" } ] })",
         "children[1]: there is a 'B' already, which \"part\" would change"},
        {R"({ "name": "A", "Teller": { "partner": "Nobody" } })", "A: there is no object 'Nobody'"},
        {R"({ "name": "A", "Teller": { "onDone": ":Sing" } })", "A: 'A' has no operation 'Sing'"},
        {R"({ "name": "A", "Teller": { "onDone": ":Count=many" } })",
         "A: 'A' has no operation 'Count' that takes 'many'"},
        {R"({ "template": "Bad" })", "Bad: this template is part of itself"},
        {"{\n\n \"name\": }", "line 3: this is no JSON"},
    };
    for (const auto& [text, fault] : faults) {
        Write("templates/Bad.json", text);
        EXPECT_EQ(runtime.templates.Check("templates/Bad"), std::string("templates/Bad.") + fault);
    }
    EXPECT_EQ(runtime.templates.Make("Bad").Name(), "Missing Bad");
    EXPECT_EQ(Journal::Instance().TakeNew().size(), 1u);
}

TEST_F(SceneTest, AFieldThatDataForgetsIsNamed) {
    Write("templates/Half.json",
          R"({ "Teller": {}, "children": [ { "name": "Child", "Teller": { "partner": ".." } } ] })");
    // The parent lacks a partner and is named. The child has one, and the missing rival is let
    // pass as optional.
    EXPECT_EQ(runtime.templates.Check("templates/Half"), "Half: Teller: partner is missing\n");
    EXPECT_EQ(runtime.templates.Check("templates/Half", true), "")
        << "those that begin with it may fill it in";
    Write("scenes/Half.json", R"([ { "name": "Gate", "template": "Half" } ])");
    // A scene puts the template to use without filling the gap, so it is reported again, under the
    // name given there.
    EXPECT_EQ(runtime.templates.Check("scenes/Half"), "Gate: Teller: partner is missing\n");
}

TEST_F(SceneTest, ASceneChangesBetweenFramesAndKeepsWhatIsMarked) {
    Write("scenes/Park.json",
          R"([ { "name": "Gate", "Teller": { "name": "gate" } }, { "name": "Hidden", "active": false } ])");
    runtime.world.Create("Old").Add<Teller>().name = "old";
    SceneObject& kept = runtime.world.Create("Kept");
    kept.KeepAcrossScenes();
    Told();

    // Folder and ending do not matter: this path finds scenes/Park.json.
    const auto load = runtime.world.LoadScene("Assets/Scenes/Park.scene");
    load->AllowActivation(false);
    runtime.RunFor(0.1);
    // Loading stops at 0.9 until activation is allowed, and the old scene stays alive meanwhile.
    EXPECT_EQ(load->Progress(), 0.9f);
    EXPECT_NE(runtime.world.Find("Old"), nullptr);
    Told();
    load->AllowActivation();
    runtime.RunFrame();
    EXPECT_TRUE(load->IsDone());
    // The old scene gets a last frame and is taken down before the first object of the new one is
    // created.
    EXPECT_EQ(Told(), (Lines{"old frame", "old disabled", "old destroyed", "gate created", "gate enabled"}));
    EXPECT_EQ(runtime.world.Find("Old"), nullptr);
    EXPECT_EQ(runtime.world.Find("/Kept"), &kept);
    EXPECT_EQ(runtime.world.Find("Hidden"), nullptr);
}

struct Manager : Singleton<Manager> {};

TEST_F(SceneTest, ASingletonIsFoundInItsSceneOrMadeToStay) {
    EXPECT_FALSE(Manager::DoesInstanceExist());
    // One placed in a scene goes with that scene, whereas one that Instance makes for want of any
    // gets the type's name and outlives the next load.
    Manager& placed = runtime.world.Create("Placed").Add<Manager>();
    EXPECT_EQ(&Manager::Instance(), &placed);
    Write("scenes/Next.json", "[]");
    runtime.world.LoadScene("Next");
    runtime.RunFor(0.1);
    EXPECT_FALSE(Manager::DoesInstanceExist());
    Manager& made = Manager::Instance();
    EXPECT_EQ(made.Object().Name(), "Manager");
    runtime.world.LoadScene("Next");
    runtime.RunFor(0.1);
    EXPECT_TRUE(Manager::InstanceIs(made));
}

// When a template bears the type's name, Instance makes the object from it, so level is 7. Without
// one, level keeps its default of 1.
struct LookedAfter : AutoLoadSingleton<LookedAfter> {
    static auto Fields() { return Members<&LookedAfter::level>(); }
    int level = 1;
};

TEST_F(SceneTest, ASingletonMayBringATemplateAlong) {
    runtime.componentTypes.Add<LookedAfter>();
    EXPECT_EQ(LookedAfter::Instance().level, 1);
    LookedAfter::Instance().Object().Destroy();
    runtime.RunFrame();
    Write("templates/LookedAfter.json", R"({ "LookedAfter": { "level": 7 } })");
    EXPECT_EQ(LookedAfter::Instance().level, 7);
    EXPECT_EQ(&LookedAfter::Instance(), runtime.world.FindOfType<LookedAfter>());
}

TEST_F(SceneTest, ComponentsActAfterATimeOnTheStopwatchUnlessTheyAreGone) {
    auto& manager = runtime.world.Create("Delays").Add<Manager>();
    const auto say = [](std::string what) { return [what] { told.push_back(what); }; };
    // Game time stands still, yet the delays run out, as they are measured on the stopwatch.
    runtime.clock.timeScale = 0;
    manager.After(0.1f, say("second"));
    manager.After(0.05f, say("first"));
    // A delay of 0 means the next frame, and one asked for inside a callback waits for the frame
    // after.
    manager.After(0, [&] { say("now")(), manager.After(0, say("next frame")); });
    runtime.RunFrame();
    EXPECT_EQ(Told(), Lines{"now"});
    runtime.RunFrame();
    EXPECT_EQ(Told(), Lines{"next frame"});
    runtime.clock.Sleep(std::chrono::seconds(1));
    runtime.RunFrame();
    // Both are overdue after the sleep and go in the order they were asked for, not by their
    // delays of 0.1 and 0.05.
    EXPECT_EQ(Told(), (Lines{"second", "first"}));
    auto& other = runtime.world.Create("Other").Add<Manager>();
    // Dropping from within a callback also removes one that is due at the same time. Destroying
    // the object below does the same for its delay of 0.1.
    manager.After(0.01f, [&] { say("drops the rest")(), manager.DropDelayed(); });
    manager.After(0.01f, say("never"));
    other.After(0.01f, [&] { say("goes")(), other.Object().Destroy(); });
    other.After(0.1f, say("gone"));
    runtime.RunFor(0.2);
    EXPECT_EQ(Told(), (Lines{"drops the rest", "goes"}));
}

TEST_F(SceneTest, AnObjectHasOneMoveAndOneScalingAtATime) {
    SceneObject& object = runtime.world.Create("Piece");
    Tweens& tweens = runtime.tweens;
    const auto say = [](std::string what) { return [what] { told.push_back(what); }; };
    tweens.Move(object, {5, 0}, 0.1f).Then(say("first move"));
    tweens.Scale(object, {2, 2, 1}, 0.2f).Then(say("scaled"));
    runtime.RunFor(0.05);
    // Replaces the first move halfway, whose Then is not called. The scaling is a separate matter
    // and runs on to its 0.2 seconds.
    tweens.Move(object, {0, 3}, 0.1f).Then([&] {
        say("second move")();
        EXPECT_EQ(object.Position(), Vec3(0, 3));
        // Begun while the old move is being finished, this one must survive that. It moves nothing
        // before the next frame, so the position is still (0, 3) below.
        tweens.Move(object, {1, 1}, 0.1f);
    });
    runtime.RunFor(0.1);
    EXPECT_EQ(Told(), Lines{"second move"});
    EXPECT_EQ(object.Position(), Vec3(0, 3));
    runtime.RunFor(0.2);
    EXPECT_EQ(Told(), Lines{"scaled"});
    EXPECT_EQ(object.Position(), Vec3(1, 1));
    EXPECT_EQ(tweens.Count(), 0u);
    tweens.Move(object, {9, 9}, 0.1f).Then(say("never"));
    tweens.Cancel(object);
    runtime.RunFor(0.2);
    EXPECT_EQ(Told(), Lines{});
    EXPECT_EQ(object.Position(), Vec3(1, 1));
}

TEST_F(SceneTest, AnAnimatorPlaysMovesAndCalls) {
    PutAnimator("Door", R"({
        "states": {
            "Shut": {},
            "Opening": { "length": 0.5, "next": "Open", "tracks": { "Wing": { "X": [[0, 0], [0.5, 4]] } },
                         "events": [[0.25, "Say", "half open"]] },
            "Open": { "length": 0.2, "loop": true, "events": [[0.1, "Shout"]] } },
        "transitions": [ { "from": "Shut", "to": "Opening", "trigger": "Push" },
                         { "from": "Open", "to": "Shut", "when": { "Windy": true } } ] })");
    SceneObject& door = runtime.world.Create("Door");
    SceneObject& wing = door.AddChild("Wing");
    wing.SetLocalPosition({1, 0});
    door.Add<Teller>().name = "door";
    auto& animator = door.Add<Animator>();
    animator.SetController("Door");
    const auto said = [] {
        Lines lines = Told();
        // Drops the frame lines as well as "created" and "enabled", which both end in d, leaving
        // what the animation called.
        std::erase_if(lines,
                      [](const std::string& line) { return line.ends_with("frame") || line.ends_with("d"); });
        return lines;
    };
    said();
    animator.SetTrigger("Push");
    // The trigger takes effect at once, with no frame in between, and a state answers with or
    // without "Base." before its name.
    EXPECT_TRUE(animator.IsInState("Base.Opening"));
    runtime.RunFor(0.5);
    EXPECT_EQ(said(), Lines{"door says half open"});
    // Tracks add to the resting place: 1 plus the last key's 4.
    EXPECT_EQ(wing.LocalPosition().x, 5);
    // The end is there to be seen for a frame.
    EXPECT_GE(animator.CurrentState().normalizedTime, 1);
    runtime.RunFrame();
    EXPECT_TRUE(animator.IsInState("Open"));
    runtime.RunFor(0.4);
    EXPECT_EQ(said(), (Lines{"door shouts", "door shouts"}));
    animator.SetBool("Windy", true);
    EXPECT_TRUE(animator.IsInState("Shut"));
    // Nothing may wait for ever on a state that does not exist.
    Journal::Instance().TakeNew();
    animator.Play("Burning");
    runtime.RunFrame();
    EXPECT_GE(animator.CurrentState().normalizedTime, 1);
    EXPECT_EQ(Journal::Instance().TakeNew().size(), 1u);
}

TEST_F(SceneTest, AnAnimationCanHideItsObject) {
    // Three ways to be hidden half a second into each life: by an event, by the Active track of
    // "", which is the object itself, and by such a track in a second state, 0.1 plus 0.4 seconds
    // in. The checks at 0.4 and 0.6 seconds lie on either side.
    for (const char* states : {
             R"({ "Falls": { "length": 1, "events": [[0.5, "DisableSceneObject"]] } })",
             R"({ "Falls": { "length": 1, "tracks": {
                 "": { "Active": [[0.49, 1], [0.5, 0]] }, "Rope": { "Y": [[0, 0], [1, 9]] } } } })",
             R"({ "Hangs": { "length": 0.1, "next": "Falls" }, "Falls": { "length": 1, "tracks": {
                 "": { "Active": [[0.39, 1], [0.4, 0]] }, "Rope": { "Y": [[0, 0], [1, 9]] } } } })",
         }) {
        PutAnimator("Curtain", std::string(R"({ "states": )") + states + "}");
        SceneObject& curtain = runtime.world.Create("Curtain");
        const SceneObject& rope = curtain.AddChild("Rope");
        auto& helper = curtain.Add<AnimationHelper>();
        curtain.Add<Animator>().SetController("Curtain");
        for (int life = 0; life < 2; ++life) {
            runtime.RunFor(0.4);
            EXPECT_TRUE(curtain.IsActiveSelf()) << states;
            runtime.RunFor(0.2);
            EXPECT_FALSE(curtain.IsActiveSelf()) << states;
            EXPECT_EQ(rope.LocalPosition().y, 0) << states;
            helper.EnableSceneObject();
            EXPECT_TRUE(curtain.IsActiveSelf()) << states;
        }
    }
}

struct Egg : Component {
    static auto Operations() { return Members<&Egg::Hatch>(); }
    void Hatch() {
        // Counts each call but changes the controller on the first, so a repeated call shows up in
        // hatched without starting Bird again.
        if (++hatched == 1) Get<Animator>()->SetController("Bird");
    }
    int hatched = 0;
};
struct Hen : Component {
    void WhenEnabled() override { Object().Parent()->Get<Egg>()->Hatch(); }
};

TEST_F(SceneTest, AnAnimationCanBringAnotherController) {
    PutAnimator("Bird", R"({ "states": { "Sings": { "length": 1, "loop": true } } })");
    for (const char* controller : {
             R"({ "states": { "Grows": { "length": 1, "events": [[0.5, "Hatch"]] } } })",
             // By an object that it shows.
             R"({ "states": { "Grows": { "length": 1, "tracks": { "Hen": {
                 "Active": [[0.49, 0], [0.5, 1]], "X": [[0, 0], [1, 1]] } } } } })",
             // By a listener, from a layer that the other one lacks.
             R"({ "layers": [ { "states": { "Lies": {} } }, { "states": {
                 "Grows": { "length": 0.5, "next": "Breaks" },
                 "Breaks": { "length": 1, "events": [[0, "Shout"]] } } } ] })",
         }) {
        PutAnimator("Egg", controller);
        SceneObject& object = runtime.world.Create("Egg");
        auto& egg = object.Add<Egg>();
        SceneObject& hen = object.AddChild("Hen");
        // Hidden before Hen is added, or WhenEnabled would hatch the egg at once.
        hen.SetActive(false);
        hen.Add<Hen>();
        object.Add<Teller>().name = "egg";
        auto& animator = object.Add<Animator>();
        animator.SetController("Egg");
        // In the first two cases this must stay silent, or hatched would be 2. In the third it is
        // what hatches: leaving Grows brings Bird while the second layer is on its way to Breaks,
        // whose event at 0 must then not shout.
        animator.stateLeft.Subscribe([&](Name) { egg.Hatch(); });
        runtime.RunFor(1);
        EXPECT_TRUE(animator.IsInState("Sings")) << controller;
        EXPECT_EQ(egg.hatched, 1) << controller;
        EXPECT_EQ(std::ranges::count(Told(), "egg shouts"), 0) << controller;
    }
}

TEST_F(SceneTest, AnAnimatorThatWasHiddenBeginsAnewAndLeavesNoTrace) {
    PutAnimator("Box", R"({
        "states": { "Idle": { "length": 2, "loop": true, "tracks": { "Lid": { "Rotation": [[0, 0], [2, 90]] } } },
                    "Shrinking": { "length": 1, "tracks": { "Lid": {
            "Y": [[0, 0], [1, -4]], "Scale": [[0, 1], [1, 0]], "Active": [[0, 1], [0.5, 0]] } } } } })");
    SceneObject& box = runtime.world.Create("Box");
    SceneObject& lid = box.AddChild("Lid");
    lid.SetLocalPosition({0, 3});
    lid.SetLocalScale({2, 2, 1});
    auto& animator = box.Add<Animator>();
    animator.SetController("Box");
    for (int life = 0; life < 2; ++life) {
        animator.Play("Shrinking");
        // Three quarters through, y is 3 minus 3, and the track has kept the lid hidden since 0.5.
        runtime.RunFor(0.75);
        EXPECT_FALSE(lid.IsActive());
        EXPECT_NEAR(lid.LocalPosition().y, 0, 1e-3);
        box.SetActive(false);
        // As a pool does it.
        box.RenewAllHandles();
        box.SetActive(true);
        runtime.RunFrame();
        EXPECT_TRUE(animator.IsInState("Idle"));
        EXPECT_TRUE(lid.IsActive());
        EXPECT_EQ(lid.LocalPosition(), Vec3(0, 3));
        EXPECT_EQ(lid.LocalScale(), Vec3(2, 2, 1));
        // One second of two turns it by 45 degrees. The margin of 1 covers the frame run before,
        // worth 0.75 degrees.
        runtime.RunFor(1);
        EXPECT_NEAR(lid.LocalEulerAngles().z, 45, 1);
    }
    // Who moves it meanwhile moves its rest.
    lid.SetLocalPosition({5, 10});
    animator.Play("Shrinking");
    runtime.RunFor(0.5);
    EXPECT_NEAR(lid.LocalPosition().y, 8, 1e-3);
}

TEST_F(SceneTest, AFigureStartsWithinItsAnimationEachTimeItAppears) {
    PutAnimator("Figure", R"({
            "states": { "rest": {}, "animation": { "length": 1, "tracks": { "Arm": { "X": [[0, 0], [1, 10]] } } } } })");
    Write("templates/Figure.json", R"({ "SyncSpineAnim": { "startTime": 0.5 },
        "Animator": { "controller": "Figure" }, "AnimationDisableOnComplete": { "state": "animation" },
        "children": [ { "name": "Arm" } ] })");
    EXPECT_EQ(runtime.templates.Check("templates/Figure"), "") << "its figure is its own object";
    SceneObject& figure = runtime.templates.Make("Figure");
    const auto reach = [&] { return figure.Find("Arm")->LocalPosition().x; };
    for (int life = 0; life < 2; ++life) {
        // Half a second into the track is 5, and this holds before a frame has run. After 0.6 more
        // the time is 1.1, which wraps to 0.1 and gives 1.
        EXPECT_EQ(reach(), 5);
        runtime.RunFor(0.6);
        EXPECT_NEAR(reach(), 1, 0.2) << "it goes round";
        // Leaving "animation" counts as its completion, so the figure is hidden at once.
        figure.Get<Animator>()->Play("rest");
        EXPECT_FALSE(figure.IsActive());
        figure.SetActive(true);
    }
    figure.Get<SyncSpineAnim>()->animName = {};
    figure.SetActive(false);
    figure.SetActive(true);
    EXPECT_EQ(reach(), 0);
}

TEST_F(SceneTest, TheGamesLinesInTheLogCanBeSwitchedOff) {
    const auto lines = [] {
        Debugger::Log("log");
        Debugger::LogBoardUpdate("board");
        Debugger::LogWarning("warning");
        Debugger::LogError("error");
        return Journal::Instance().TakeNew().size();
    };
    EXPECT_EQ(lines(), 3u);
    Debugger::SetDebugSettings({false, true, false});
    EXPECT_EQ(lines(), 1u);
    // The settings outlive the test, so the defaults are put back for those that follow.
    Debugger::SetDebugSettings({});
}

}  // namespace
}  // namespace Engine
