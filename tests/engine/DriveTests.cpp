#include <gtest/gtest.h>

#include <sstream>

#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"

namespace Engine {
namespace {

TEST(DriveTest, AnswersEachLineAndChangesNothingWhenItCant) {
    Runtime runtime({Clock::Source::Hand, {}});
    Drive drive(runtime);
    int left = 40;
    drive.AddMotionCheck([&] { return --left > 0; });
    std::istringstream script(R"(
# A comment
step 0.5
step soon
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
{"error":"no such command: dance"}
{"error":"there is no scene 'Nowhere'"}
{"atRest":false,"time":0.6}
{"atRest":true,"time":1.1667}
{"log":[]}
{"ok":true}
)");
}

}  // namespace
}  // namespace Engine
