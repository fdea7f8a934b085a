/*
 * Runs one template of three timelines on a hand-driven clock and records what the sequence
 * reports. InitializeSequence takes two callbacks, one for the end and one for the key of each
 * node entered; both write into told, so its order is the order of events. When a timeline ends,
 * its links are tried in turn, and the first whose condition has the wanted value leads on. With
 * no link to follow the sequence finishes, unless the node loops.
 */
#include "game/scenes/TimelineOrchestrator.h"

#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/scenes/SceneComponents.h"
#include "tests/support/TestFolder.h"

namespace Game {
namespace {

using Lines = std::vector<std::string>;

// An attack: a banner, a loop until the other scene has loaded, then how it ended.
class TimelineOrchestratorTest : public testing::Test {
protected:
    TimelineOrchestratorTest() {
        Engine::Journal::Instance().SetEcho(false);
        // The component types have to be known before Check and Make read a template that names
        // them.
        RegisterSceneComponents(runtime.componentTypes);
        folder.Write("timelines/Second.json", R"({ "length": 1 })");
        folder.Write("templates/Attack.json", R"({
            "TimelineOrchestrator": {
                "booleansConditions": [ { "key": "LOADED" }, { "key": "WON" }, { "key": "LOST" } ],
                "timelineSequence": [
                    { "key": "Intro", "director": "Intro",
                      "onFinishLinks": [ { "key": "Loop", "condition": { "key": "LOADED", "value": false } },
                                         { "key": "Won", "condition": { "key": "WON", "value": false } } ] },
                    { "key": "Loop", "director": "Loop", "shouldLoop": true,
                      "onFinishLinks": [ { "key": "Won", "condition": { "key": "WON", "value": true } },
                                         { "key": "Nowhere", "condition": { "key": "LOST", "value": true } } ] },
                    { "key": "Won", "director": "Won" } ] },
            "children": [ { "name": "Intro", "Timeline": { "timeline": "Second" } },
                          { "name": "Loop", "Timeline": { "timeline": "Second" } },
                          { "name": "Won", "Timeline": { "timeline": "Second" } } ] })");
        EXPECT_EQ(runtime.templates.Check("templates/Attack"), "");
        attack = runtime.templates.Make("Attack").Get<TimelineOrchestrator>();
    }

    void Begin() {
        attack->InitializeSequence([this] { told.push_back("finished"); },
                                   [this](const std::string& key) { told.push_back(key); });
    }
    // Leaves told empty, so each expectation covers what was said since the last one.
    Lines Told() { return std::exchange(told, {}); }
    bool Plays(const char* node) { return attack->GetNodeByKey(node)->director->IsPlaying(); }

    TestFolder folder;
    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {folder.path}}};
    Engine::Handle<TimelineOrchestrator> attack;
    Lines told;
};

TEST_F(TimelineOrchestratorTest, TakesTheFirstOpenWayAndLoopsUntilThereIsOne) {
    Begin();
    EXPECT_EQ(Told(), Lines{"Intro"});
    // Intro lasts 1 s, so Loop is in its fifth round at 5.5 s, yet it is told once. Intro's link
    // to Won was open too, but it stands second.
    runtime.RunFor(5.5);
    EXPECT_EQ(Told(), Lines{"Loop"});
    attack->SetBooleanCondition("UNKNOWN", true, true);
    // Unforced, it counts when the timeline has ended.
    attack->SetBooleanCondition("WON", true, false);
    EXPECT_TRUE(Plays("Loop"));
    // Loop's round ends at 6 s and the clock goes on to 6.1 s; at that end WON is looked at.
    runtime.RunFor(0.6);
    EXPECT_EQ(Told(), Lines{"Won"});
    runtime.RunFor(3);
    EXPECT_EQ(Told(), Lines{"finished"});
}

TEST_F(TimelineOrchestratorTest, AForcedConditionCutsTheTimelineShortAndAMissingNodeEndsTheSequence) {
    for (int round = 0; round < 2; ++round) {
        Begin();
        runtime.RunFor(1.5);
        EXPECT_EQ(Told(), (Lines{"Intro", "Loop"})) << "each run begins with the template's conditions";
        // LOST opens the link to Nowhere, which is no node in the template. The sequence finishes
        // inside this call, without another frame.
        attack->SetBooleanCondition("LOST", true, true);
        EXPECT_EQ(Told(), Lines{"finished"});
        EXPECT_FALSE(Plays("Loop"));
    }
}

TEST_F(TimelineOrchestratorTest, StoppedByForceItSaysNothingMore) {
    Begin();
    attack->ForceStopTimeline();
    runtime.RunFor(3);
    EXPECT_EQ(Told(), Lines{"Intro"});
    attack->timelineSequence.clear();
    // With no nodes left, Begin itself reports the end.
    Begin();
    EXPECT_EQ(Told(), Lines{"finished"});
}

}  // namespace
}  // namespace Game
