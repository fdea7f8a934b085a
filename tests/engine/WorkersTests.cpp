/*
 * Runs forty jobs on three workers, lets one job end the process it runs in, and checks that Run
 * still reports each job once, with no answer for the broken one.
 */
#include "engine/async/Workers.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <map>

namespace Engine {
namespace {

TEST(Workers, DoEachJobOnceAndTellWhereOneBrokeDown) {
    constexpr int jobs = 40, broken = 7;
    // More than a pipe holds at once.
    const auto answerTo = [](int job) {
        return std::string(job % 5 == 0 ? 200'000 : 3, 'a') + std::to_string(job);
    };
    std::map<int, std::optional<std::string>> answers;
    int calls = 0;
    Workers::Run(
        jobs, 3,
        [&] {
            return [&](int job) {
                if (job == broken) std::_Exit(1);
                return answerTo(job);
            };
        },
        [&](int job, const std::optional<std::string>& answer) {
            // Counted apart, since the map alone would hide a job that is told twice.
            ++calls;
            answers[job] = answer;
        });
    EXPECT_EQ(calls, jobs);
    for (int job = 0; job < jobs; ++job)
        EXPECT_EQ(answers[job], job == broken ? std::nullopt : std::optional(answerTo(job))) << job;
}

}  // namespace
}  // namespace Engine
