/*
 * Follows links handed from outside to a running game. HandOver tells by its result whether an
 * inbox lives at the place, and the inbox passes links to its callback in order, during frames or
 * during the away tick.
 */
#include "engine/app/LinkInbox.h"

#include <gtest/gtest.h>

#include "engine/frame/Runtime.h"
#include "tests/support/TestFolder.h"

namespace Engine {
namespace {

TEST(LinkInboxTest, AGameThatRunsTakesLinksAndOneThatEndedDoesNot) {
    Runtime runtime{{Clock::Source::Hand}};
    const TestFolder folder;
    const std::filesystem::path place = folder.path / "links";
    EXPECT_FALSE(LinkInbox::HandOver(place, "a"));
    // A game that was killed left it behind.
    folder.Write("links", "");
    std::string opened;
    {
        const LinkInbox inbox(place, [&](const std::string& link) { opened += link + ' '; });
        // A second inbox at the same place must neither get the links nor take the place from the
        // first.
        const LinkInbox second(place, [&](const std::string&) { FAIL() << "the first game has it"; });
        EXPECT_TRUE(LinkInbox::HandOver(place, "a"));
        EXPECT_TRUE(LinkInbox::HandOver(place, "b"));
        for (int i = 0; i < 3; ++i) runtime.RunFrame();
        // Put away, it runs no frames.
        EXPECT_TRUE(LinkInbox::HandOver(place, "away"));
        // The tick is called by hand and no frame runs after "away" is handed over, so this call
        // alone must deliver it.
        runtime.app.everySecondAway();
    }
    EXPECT_EQ(opened, "a b away ");
    EXPECT_FALSE(LinkInbox::HandOver(place, "c"));
}

}  // namespace
}  // namespace Engine
