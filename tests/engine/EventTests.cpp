/*
 * Checks that events survive handlers that throw or that subscribe while they are being removed,
 * and that tokens tell whether something is still under way.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/core/Event.h"
#include "engine/core/Journal.h"
#include "engine/core/Tokens.h"

namespace Engine {
namespace {

void Stumble(Event<int>& event) {
    // The handler is made in a function of its own, since its name is what the journal must show.
    event.Subscribe([](int) { throw std::runtime_error("no such goal"); });
}

TEST(EventTest, AHandlerThatFailsIsNamedAndKeepsNobodyElseFromHearing) {
    Journal::Instance().Reset();
    Journal::Instance().SetEcho(false);
    Event<int> event;
    int heard = 0;
    Stumble(event);
    event.Subscribe([&](int number) { heard = number; });
    event.Raise(7);
    EXPECT_EQ(heard, 7);
    const auto log = Journal::Instance().TakeNew();
    ASSERT_EQ(log.size(), 1u);
    EXPECT_NE(log[0].text.find("no such goal"), std::string::npos) << log[0].text;
    EXPECT_NE(log[0].text.find("Stumble"), std::string::npos) << log[0].text;
}

TEST(EventTest, WhatAHandlerHeldMaySubscribeAsItGoes) {
    Event<> event;
    // The deleter doesn't free the event but subscribes to it. Once the local pointer is reset,
    // the handler holds the last copy, so removing it calls Subscribe in the middle of
    // Unsubscribe.
    std::shared_ptr<void> held(&event, [&](void*) { event.Subscribe([] {}); });
    const Subscription subscription = event.Subscribe([held] {});
    held.reset();
    event.Unsubscribe(subscription);
    EXPECT_TRUE(event.HasHandlers());
}

TEST(TokensTest, WhatIsUnderWayEndsWithItsScopeHoweverThatEnds) {
    Tokens blasts;
    std::function<void()> callback;
    try {
        const Token blast = blasts.Take();
        // The copy in the callback outlives the token that the exception takes away, so one is
        // still out until the callback is cleared.
        callback = [blast] {};
        throw std::runtime_error("it went wrong");
    } catch (const std::runtime_error&) {
        EXPECT_TRUE(blasts.AnyOut()) << "the callback still holds it";
    }
    callback = nullptr;
    EXPECT_FALSE(blasts.AnyOut());
    const Token before = blasts.Take();
    // A token taken before this no longer counts, even though it is still held.
    blasts.Forget();
    EXPECT_FALSE(blasts.AnyOut());
}

}  // namespace
}  // namespace Engine
