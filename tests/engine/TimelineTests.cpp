/*
 * Plays timelines read from JSON in a runtime whose clock is moved by hand, and checks what they
 * do to the objects they name. The fixture registers its own component and track types, writes the
 * Prize timeline and builds the objects for it, so a test has little more to do than call Play,
 * let time run and look. Effects are seen in the objects' own state, in the words that Crier
 * collects, in the static LogTrack::shown and in the count of stopped events. Tests that need
 * other data write it into the same folder before the timeline or template is asked for.
 */
#include <gtest/gtest.h>

#include "engine/animation/Timeline.h"
#include "engine/data/ReadData.h"
#include "engine/frame/Runtime.h"
#include "tests/support/TestFolder.h"

namespace Engine {
namespace {

struct Crier : Component {
    // Listing Cry here lets data call it by name: in ":Cry=start" the text after the equals sign
    // arrives as its argument.
    static auto Operations() { return Members<&Crier::Cry>(); }
    void Cry(const std::string& what) { cries.push_back(what); }
    std::vector<std::string> cries;
};

// A custom track: writes down what it is told.
struct LogTrack : TimelineTrack {
    // The names that data may set: "who": "Coin" becomes a handle to the Crier on that object, and
    // "until" is the length of the track in seconds.
    static auto Fields() { return Members<&LogTrack::who, &LogTrack::until>(); }

    Handle<Crier> who;
    float until = 0;

    float Length() const override { return until; }
    void Begin(SceneObject&) override { who->Cry("begins"); }
    void Show(float time) override { shown = time; }
    void End() override { who->Cry("ends"); }

    // Static, because the tests hold no handle to the track that the timeline makes from its data.
    // The value is shared by all tracks of this type and outlasts a test.
    static inline float shown = 0;
};

class TimelineTest : public testing::Test {
protected:
    TimelineTest() {
        Journal::Instance().Reset();
        Journal::Instance().SetEcho(false);
        runtime.componentTypes.Add<Crier>();
        runtime.timelineTracks.Add<LogTrack>();
        runtime.animatorControllers.Put(
            "Host", std::make_shared<AnimatorController>(AnimatorController::Read("Host", ParseJson(R"({
                "states": { "Idle": {}, "Wave": { "length": 1 } } })"))));
        // The last entry is the call at 2, and it alone makes the timeline 2 seconds long: the
        // move and the LogTrack end at 1, Rays at 1.5. Button has a beginning but no end, so it
        // stays shown when the timeline is over.
        folder.Write("timelines/Prize.json", R"({
            "moves": { "Coin": { "Y": [[0, 0], [1, 10]] } },
            "active": { "Rays": [0.5, 1.5], "Button": [1] },
            "states": { "Host": [[0.5, "Wave"]] },
            "calls": [[0, ":Cry=start"], [0.7, ":Cry=middle"], [2, ":Cry=end"]],
            "LogTrack": { "who": "Coin", "until": 1 } })");
        for (const char* name : {"Coin", "Rays", "Button", "Host"}) top->AddChild(name);
        coin = top->Find("Coin")->Add<Crier>();
        host = top->Find("Host")->Add<Animator>();
        host->SetController("Host");
        crier = top->Add<Crier>();
        timeline = top->Add<Timeline>();
        timeline->SetTimeline("Prize");
        timeline->stopped.AddListener([this] { ++stops; });
    }

    bool IsShown(const char* name) { return top->Find(name)->IsActive(); }
    // Takes the words and leaves the list empty, so an expectation sees just what was cried since
    // the last call.
    std::vector<std::string> Cries() { return std::exchange(crier->cries, {}); }
    float CoinHeight() { return coin->Object().LocalPosition().y; }

    using Cried = std::vector<std::string>;

    // The order of these members counts. The runtime is built from folder.path and Top from
    // runtime.world, so each follows what it uses, and the folder outlives the runtime on the way
    // out.
    TestFolder folder;
    Runtime runtime{{Clock::Source::Hand, {folder.path}}};
    Handle<SceneObject> top = runtime.world.Create("Top");
    Handle<Crier> crier, coin;
    Handle<Animator> host;
    Handle<Timeline> timeline;
    int stops = 0;
};

TEST_F(TimelineTest, PlaysAllItsTracksInTimeAndStopsAtItsEnd) {
    EXPECT_EQ(timeline->Duration(), 2);
    timeline->Play();
    // Play itself applies the state at time 0: Rays is hidden before any frame has run, since its
    // span begins at 0.5.
    EXPECT_FALSE(IsShown("Rays"));
    runtime.RunFor(0.6);
    // At 0.6 the Coin is six tenths of the way from 0 to 10, Wave has been on since 0.5, and
    // "middle" is not due until 0.7.
    EXPECT_NEAR(CoinHeight(), 6, 1e-3);
    EXPECT_TRUE(IsShown("Rays"));
    EXPECT_FALSE(IsShown("Button"));
    EXPECT_TRUE(host->IsInState("Wave"));
    EXPECT_EQ(Cries(), Cried{"start"});
    EXPECT_NEAR(LogTrack::shown, 0.6, 1e-3);

    timeline->Pause();
    runtime.RunFor(5);
    EXPECT_NEAR(timeline->Time(), 0.6, 1e-3);
    timeline->Play();
    // The 5 seconds spent in the pause don't count, so 1.4 more bring the time from 0.6 to exactly
    // 2, where the last call is still made.
    runtime.RunFor(1.4);
    EXPECT_EQ(Cries(), (Cried{"middle", "end"}));
    EXPECT_EQ(coin->cries, (Cried{"begins", "ends"}));
    EXPECT_FALSE(IsShown("Rays"));
    EXPECT_TRUE(IsShown("Button"));
    EXPECT_EQ(stops, 1);
    // Its time stays to be read until it is played or stopped.
    EXPECT_EQ(timeline->Time(), 2);
    EXPECT_FALSE(timeline->IsPlaying());
    // Stopping one that has already ended puts its time back to 0 but doesn't raise the event a
    // second time.
    timeline->Stop();
    EXPECT_EQ(timeline->Time(), 0);
    EXPECT_EQ(stops, 1);
}

TEST_F(TimelineTest, AListenerMayPlayItAgainWithoutEnd) {
    folder.Write("timelines/Nothing.json", "{}");
    for (const char* name : {"Nothing", "Prize"}) {
        timeline->SetTimeline(name);
        // Play is called from within the stopped event. The fixture's own listener stays in place
        // beside this one and does the counting.
        const Subscription again = timeline->stopped.AddListener([this] { timeline->Play(); });
        stops = 0;
        timeline->Play();
        EXPECT_EQ(stops, 0) << "stopped inside Play";
        runtime.RunFor(4.1);
        // Prize lasts 2 seconds and so ends at 2 and 4 within the 4.1. The empty one has no length
        // and ends once a frame: 4.1 seconds at 60 frames are 246. If Play raised the event
        // itself, the two would call each other without end.
        EXPECT_EQ(stops, name == std::string("Prize") ? 2 : 246);
        // The listener goes first, so that nothing can start the timeline again while it is being
        // stopped.
        timeline->stopped.RemoveListener(again);
        timeline->Stop();
    }
}

TEST_F(TimelineTest, OneThatAListenerRepeatsCanBeHiddenAndGivenAnother) {
    folder.Write("timelines/Fall.json", R"({ "moves": { "Coin": { "Y": [[0, 0], [1, -10]] } } })");
    const Subscription again = timeline->stopped.AddListener([this] { timeline->Play(); });
    const auto expectAfterHalfASecond = [this](float height) {
        timeline->Play();
        runtime.RunFor(0.5);
        EXPECT_NEAR(CoinHeight(), height, 1e-3);
    };
    expectAfterHalfASecond(5);
    // Hiding stops the timeline, and the listener at once calls Play on the hidden one. The Coin
    // must be back at 0 all the same, and the next round must start from there.
    top->SetActive(false);
    EXPECT_EQ(CoinHeight(), 0);
    top->SetActive(true);
    expectAfterHalfASecond(5);
    // The timeline is exchanged in the middle of playing. Reaching -5 after half a second shows
    // that Fall begins at its own start and that nothing of Prize still moves the Coin.
    timeline->SetTimeline("Fall");
    expectAfterHalfASecond(-5);
    top->SetActive(false);
    timeline->stopped.RemoveListener(again);
    timeline->Stop();
    top->SetActive(true);
    EXPECT_FALSE(timeline->IsPlaying());
}

TEST_F(TimelineTest, TimeCanBeSetAndWhatFollowsIsCalledAgain) {
    timeline->Play();
    runtime.RunFor(1);
    // Throws away "start" and "middle" from the first second, so that what follows shows only
    // repeated calls.
    Cries();
    // The Coin is moved by SetTime itself, with no frame between. Going on from 0.5 to 1 then
    // passes 0.7 again, and "middle" is cried anew.
    timeline->SetTime(0.5f);
    EXPECT_NEAR(CoinHeight(), 5, 1e-3);
    runtime.RunFor(0.5);
    EXPECT_EQ(Cries(), Cried{"middle"});
    timeline->SetTime(0);
    runtime.RunFrame();
    EXPECT_EQ(Cries(), Cried{"start"});
    EXPECT_FALSE(IsShown("Rays"));
}

TEST_F(TimelineTest, OneThatIsHiddenStopsAndBeginsAnewWhenShown) {
    folder.Write("templates/Shown.json", R"({ "Timeline": { "timeline": "Prize", "playsWhenShown": true },
        "Crier": {}, "children": [ { "name": "Coin", "Crier": {}, "position": [0, 100] }, { "name": "Rays" },
                                   { "name": "Button" }, { "name": "Host", "Animator": {} } ] })");
    SceneObject& copy = runtime.templates.Make("Shown");
    copy.Get<Timeline>()->stopped.AddListener([this] { ++stops; });
    for (int life = 0; life < 2; ++life) {
        runtime.RunFor(0.5);
        // Moves are added to where the object stood: 100 from the template plus 5 after half a
        // second. Hiding puts back the 100, without which the second life would start from 105.
        EXPECT_NEAR(copy.Find("Coin")->LocalPosition().y, 105, 1e-3);
        copy.SetActive(false);
        EXPECT_EQ(copy.Find("Coin")->LocalPosition().y, 100);
        EXPECT_EQ(stops, life + 1);
        copy.SetActive(true);
    }
}

TEST_F(TimelineTest, OneThatHidesItselfOrWhatItStandsOnStaysHiddenUntilShown) {
    folder.Write("templates/Leaving.json", R"({ "Timeline": { "timeline": "Leave", "playsWhenShown": true },
        "children": [ { "name": "Coin", "position": [0, 100] } ] })");
    // The first path leads to the timeline's own object, the second to the Stand above it. Either
    // way the timeline hides what it depends on at 0.5, while it is still playing.
    for (const std::string hidden : {"", ".."}) {
        folder.Write("timelines/Leave.json", R"({ "moves": { "Coin": { "Y": [[0, 0], [1, 10]] } },
            "active": { ")" + hidden + R"(": [0, 0.5], "Coin": [0, 0.5] } })");
        SceneObject& copy = runtime.templates.Make("Leaving", &runtime.world.Create("Stand"));
        const SceneObject& coin = *copy.Find("Coin");
        // In the first two rounds the timeline does the hiding itself, in the third the test does
        // it at 0.4. Stopping puts the Coin back, both its place and its being active, but must
        // not show again what has just been hidden.
        for (const bool byOthers : {false, false, true}) {
            runtime.RunFor(0.4);
            EXPECT_NEAR(coin.LocalPosition().y, 104, 1e-3);
            if (byOthers) copy.Find(hidden)->SetActive(false);
            runtime.RunFor(0.2);
            EXPECT_FALSE(copy.Find(hidden)->IsActiveSelf()) << hidden;
            EXPECT_TRUE(coin.IsActiveSelf());
            EXPECT_EQ(coin.LocalPosition().y, 100);
            copy.Find(hidden)->SetActive(true);
        }
    }
}

TEST_F(TimelineTest, ABrokenOneSaysWhatIsWrongAndEndsAtOnce) {
    const std::pair<const char*, const char*> faults[] = {
        {R"({ "moves": { "Coin": { "Depth": [[0, 0]] } } })", "moves.Coin.Depth: no such property"},
        {R"({ "states": { "Rays": [[0, "Wave"]] } })",
         "states.Rays: the object pointed at lacks the component"},
        {R"({ "calls": [[0, ":Sing"]] })", "calls: 'Top' has no operation 'Sing'"},
        {R"({ "SoundTrack": {} })", "SoundTrack: there is no such kind of track"},
        {R"({ "colour": 1 })", "colour: a timeline has nothing of this name"},
    };
    for (const auto& [text, fault] : faults) {
        folder.Write("timelines/Bad.json", text);
        // Empties the journal, so that the one entry expected below can come only from this fault.
        Journal::Instance().TakeNew();
        timeline->SetTimeline("Bad");
        stops = 0;
        timeline->Play();
        runtime.RunFrame();
        EXPECT_EQ(stops, 1);
        const auto said = Journal::Instance().TakeNew();
        // An ASSERT, because said[0] below must not be read if the journal has nothing new.
        ASSERT_EQ(said.size(), 1u);
        EXPECT_EQ(said[0].text, std::string("'Top' can't play timelines/Bad.") + fault);
    }
}

}  // namespace
}  // namespace Engine
