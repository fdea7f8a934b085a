/*
 * Checks how the queue treats an action that ends, fails, throws or isn't allowed at the moment.
 * Its executor notes what it shows and leaves the completion in the fixture, so a test decides
 * when and how an action ends. The tests move the queue on by calling ProcessQueue.
 */
#include <gtest/gtest.h>

#include "engine/frame/Runtime.h"
#include "liveops/sdk/queue/QueueModule.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/networking/IPlatformNetworking.h"

namespace VUV::Liveops {
namespace {

using std::string;

struct NoNetwork final : Vuderaz::Platform::IPlatformNetworking {
    void Send(Vuderaz::Platform::PlatformRequest,
              std::shared_ptr<Vuderaz::Platform::ResponseReader>) override {}
};

struct NoAnalytics final : Vuderaz::Platform::Analytics::IAnalytics {
    void SendEvent(const string&, const Vuderaz::Platform::TextMap&, bool) override {}
};

// Shows wheels, one at a time, until a test ends it.
struct Wheels final : IActionExecutor {
    Engine::Task<Engine::Result<>> Execute(LiveopsAction action) override {
        // canShow goes back to true, so one call fails and the next ones work. Execute isn't a
        // coroutine: the exception leaves the call itself, before there is a task.
        if (!std::exchange(canShow, true)) throw std::runtime_error("No scene");
        shown += action.contentId + " ";
        end = {};
        return end.Task();
    }
    bool& canShow;
    string& shown;
    Engine::Completion<Engine::Result<>>& end;

    Wheels(bool& canShow, string& shown, Engine::Completion<Engine::Result<>>& end)
        : canShow(canShow),
          shown(shown),
          end(end) {}
};

class QueueTest : public testing::Test {
protected:
    QueueTest() {
        queue->AddExecutor(ActionType::Wheel, std::make_unique<Wheels>(canShow, shown, end));
        // The second a adds nothing while the first still waits. The order of wheels in the first
        // test leaves room for two actions, not three.
        for (const char* id : {"a", "b", "a"}) queue->Enqueue({.type = ActionType::Wheel, .contentId = id});
    }

    Engine::Runtime runtime{{.clock = Engine::Clock::Source::Hand}};
    NoNetwork networking;
    NoAnalytics analytics;
    bool isFree = true, canShow = true;
    string shown;
    Engine::Completion<Engine::Result<>> end;
    std::unique_ptr<QueueModule> queue =
        std::make_unique<QueueModule>(std::make_shared<LiveopsContext>(LiveopsOptions{networking, analytics}),
                                      QueueOptions{{"test", [this](ActionType) { return isFree; }}});
};

TEST_F(QueueTest, OneActionFollowsTheOtherAndOneThatFailedComesAgain) {
    queue->ProcessQueue();
    queue->ProcessQueue();
    EXPECT_EQ(shown, "a ") << "one at a time";
    end.TrySet(Engine::MakeError("No picture"));
    queue->ProcessQueue();
    end = {};
    canShow = false;
    queue->ProcessQueue();
    // By now a has failed with an error, b because its completion was replaced, and a again by
    // throwing. Each went to the back, so b and then a are next, and both end well.
    for (int i = 0; i < 2; ++i) {
        queue->ProcessQueue();
        end.TrySet(Engine::Result<>());
    }
    EXPECT_EQ(shown, "a b b a ") << "one that nobody finished has failed as well";
    EXPECT_TRUE(queue->Waiting().empty());
}

TEST_F(QueueTest, WhatMayNotBeDoneNowIsDropped) {
    isFree = false;
    queue->ProcessQueue();
    isFree = true;
    queue->ProcessQueue();
    EXPECT_EQ(shown, "b ");
}

TEST_F(QueueTest, NobodyHearsTheEndOnceTheQueueIsGone) {
    queue->ProcessQueue();
    queue.reset();
    end.TrySet(Engine::MakeError("Too late"));
    EXPECT_EQ(shown, "a ");
}

}  // namespace
}  // namespace VUV::Liveops
