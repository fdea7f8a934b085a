/*
 * Loads the game's interface kit from the real content and presses its buttons through a UiProbe,
 * which finds them by name.
 */
#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/ui/UiProbe.h"
#include "game/sound/SoundComponents.h"

namespace Game {
namespace {

using Engine::Clock;
using Engine::Journal;
using Lines = std::vector<std::string>;

// The controls as the game's screens use them.
class UiKitTest : public testing::Test {
protected:
    UiKitTest() {
        Journal::Instance().Reset();
        // Registered before a template is read, so that sound components named there are known.
        RegisterSoundComponents(runtime.componentTypes);
    }

    Engine::Runtime runtime{{Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    Engine::UiProbe probe;
};

TEST_F(UiKitTest, AllOfItLoads) {
    for (const std::string& name : runtime.content.List("templates/kit"))
        EXPECT_EQ(runtime.templates.Check(name), "");
}

TEST_F(UiKitTest, ItsControlsCanBePressed) {
    runtime.world.LoadScene("Kit");
    runtime.RunFor(0.1);
    // Runs frames until the press is over, so presses follow one another and do not overlap.
    const auto press = [&](const char* name) {
        probe.Press(name);
        while (probe.IsPressUnderWay()) runtime.RunFrame();
    };
    // Language is left for the end, because pressing it brings up the choice that holds Deutsch.
    for (const std::string& name : probe.Buttons()) {
        if (name != "Language") press(name.c_str());
    }
    press("Language");
    press("Deutsch");
    const Lines texts = probe.Texts();
    EXPECT_NE(std::ranges::find(texts, "Deutsch"), texts.end());
    const Lines buttons = probe.Buttons();
    EXPECT_EQ(std::ranges::find(buttons, "Grey"), buttons.end());
    EXPECT_EQ(buttons.size(), 14u);
}

}  // namespace
}  // namespace Game
