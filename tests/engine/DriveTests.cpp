/*
 * Feeds the drive lines of text, as a script or one by one, and compares its answers word for
 * word. The drive works on a runtime whose time moves only by its commands, so the times in the
 * answers are exact. A line it can't carry out is answered with an error, and the script goes on.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"

namespace Engine {
namespace {

TEST(DriveTest, AnswersEachLineAndChangesNothingWhenItCant) {
    Runtime runtime({Clock::Source::Hand, {}});
    Commands commands;
    Drive drive(runtime, commands);
    int left = 40;
    // Reports motion for 39 looks, one after each frame of resting. The first rest uses up 6 of
    // them in 0.1 s, the second ends at the 40th: 0.5 + 40 / 60 = 1.1667.
    commands.AddMotionCheck([&] { return --left > 0; });
    // Empty lines, comments and lines that are answers themselves are passed over, and a leading >
    // is dropped, so a recorded session can be played again. After quit nothing more is read, so
    // the last step has no answer.
    std::istringstream script(R"(
# A comment
> step 0.5
{"time":0.5}
step soon
step
step -1
quit 5
screen abc
key Nope
type hallo
touch 9000 10
dance
scene Nowhere
rest 0.1
rest
log 
quit
step 1
)");
    std::ostringstream answers;
    Journal::Instance().Reset();
    drive.RunAll(script, answers);
    EXPECT_EQ(answers.str(), R"({"time":0.5}
{"error":"'soon' is not a number"}
{"error":"more words are needed: step SECONDS"}
{"error":"time doesn't go back"}
{"error":"'5' is too much for quit"}
{"error":"'abc' is not a size like 1080x1920"}
{"error":"no key is called 'Nope', but Back, Return, Backspace, Delete, Left, Right, Up, Down, Home, End, Tab, F1, SelectAll, Copy, and letters"}
{"error":"no field was pressed"}
{"error":"the screen has only 1080 x 1920 pixels"}
{"error":"no such command: dance"}
{"error":"there is no scene 'Nowhere'"}
{"atRest":false,"time":0.6}
{"atRest":true,"time":1.1667}
{"log":[]}
{"ok":true}
)");
}

TEST(DriveTest, StoredValuesKeepTheirTypeWhoeverSetsThem) {
    Runtime runtime({Clock::Source::Hand, {}});
    Commands commands;
    Drive drive(runtime, commands);
    runtime.preferences.Set("tickets", 7000);
    runtime.preferences.Set("volume", 0.5f);
    std::string edited;
    runtime.preferences.edited.Subscribe([&](const std::string& key) { edited += key + ' '; });
    // A key that exists keeps its type: 1 becomes 1.0 for the volume, and 1.5 is refused for the
    // tickets. A new key takes its type from the value, where true is stored as 1 and a list as
    // its text.
    const std::pair<const char*, const char*> lines[]{
        {"get tickets", R"({"value":7000})"},
        {"set tickets 12", R"({"ok":true})"},
        {"get tickets", R"({"value":12})"},
        {"set tickets \"many\"", R"({"error":"a whole number belongs here"})"},
        {"set tickets 1.5", R"({"error":"a whole number belongs here"})"},
        {"set volume 1", R"({"ok":true})"},
        {"get volume", R"({"value":1.0})"},
        {"set list [1, 2]", R"({"ok":true})"},
        {"get list", R"({"value":"[1,2]"})"},
        {"set done true", R"({"ok":true})"},
        {"get done", R"({"value":1})"},
        {"get nothing", R"({"error":"nothing is stored as 'nothing'"})"},
    };
    for (const auto& [line, answer] : lines) EXPECT_EQ(drive.Run(line), answer) << line;
    // Refused values raise no event, so the tickets appear once although three lines tried to set
    // them.
    EXPECT_EQ(edited, "tickets volume list done ");
}

}  // namespace
}  // namespace Engine
