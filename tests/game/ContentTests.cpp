#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <set>

#include "engine/animation/Timeline.h"
#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/GameComponents.h"

namespace Game {
namespace {

using namespace Engine;

// Whatever the game may load one day is looked at here, so that a wrong name is found today.
class ContentTest : public testing::Test {
protected:
    ContentTest() {
        Journal::Instance().Reset();
        RegisterGameComponents(runtime.componentTypes);
    }
    ~ContentTest() override {
        for (const Journal::Entry& entry : Journal::Instance().TakeNew())
            EXPECT_NE(entry.kind, Journal::Kind::Error) << entry.text;
    }

    Runtime runtime{{Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
};

TEST_F(ContentTest, EveryTemplateAndSceneLoads) {
    for (const char* folder : {"templates", "scenes"}) {
        for (const std::string& file : runtime.content.List(folder))
            EXPECT_EQ(runtime.templates.Check(file), "");
    }
}

TEST_F(ContentTest, AnimatorsAndTimelinesFindAllThatTheyMoveAndCall) {
    // What only serves others as a beginning may lack what they add.
    std::set<std::string> beginnings;
    const std::vector<std::string> files = runtime.content.List("templates");
    for (const std::string& file : files)
        beginnings.insert("templates/" + ParseJson(*runtime.content.Text(file)).value("template", ""));
    for (const std::string& file : files) {
        if (beginnings.contains(file)) continue;
        const SceneObject& original = runtime.templates.Get(file.substr(std::strlen("templates/")));
        for (const Animator* animator : original.GetAllInChildren<Animator>(true)) {
            for (const std::string& fault : animator->Faults()) ADD_FAILURE() << file << ": " << fault;
        }
        for (Timeline* timeline : original.GetAllInChildren<Timeline>(true))
            EXPECT_EQ(timeline->Fault(), "") << file;
    }
}

TEST_F(ContentTest, EveryAnimatorCanBeRead) {
    for (const std::string& file : runtime.content.List("animators"))
        runtime.animatorControllers.Get(file.substr(std::strlen("animators/")));
}

}  // namespace
}  // namespace Game
