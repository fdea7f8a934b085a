/*
 * Runs a small game in a child process, lets it end by a signal or in good order, and reads the
 * report it left behind.
 */
#include "engine/core/CrashReport.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "engine/core/Journal.h"
#include "tests/support/TestFolder.h"

namespace Engine {
namespace {

// As a game of its own, which dies by the signal unless that is 0.
void Play(const std::filesystem::path& file, int signal) {
    const pid_t game = fork();
    if (game == 0) {
        Journal::Instance().SetEcho(false);
        {
            // The block makes the report's destructor run before _exit, which unwinds nothing;
            // that is what writes the good ending.
            const CrashReport report(file);
            Breadcrumb("Entered the park");
            LogError("No such ride");
            if (signal) raise(signal);
        }
        // Leaves without the exit handlers and the remaining tests, which the child has copied
        // from its parent.
        _exit(0);
    }
    int status = 0;
    waitpid(game, &status, 0);
    // The child must still die by the signal itself, so writing the report may not swallow it.
    EXPECT_EQ(WIFSIGNALED(status) ? WTERMSIG(status) : 0, signal);
}

TEST(CrashReportTest, TheFileTellsWhatLedToTheEnd) {
    const TestFolder folder;
    const std::string told = "breadcrumb: Entered the park\nerror: No such ride\n";
    Play(folder.path / "report.txt", SIGABRT);
    EXPECT_EQ(folder.Read("report.txt"), told + "died by signal 06\n");
    Play(folder.path / "report.txt", 0);
    EXPECT_EQ(folder.Read("report.txt"), told + "end: as it should\n");
    EXPECT_EQ(folder.Read("report.txt.last"), told + "died by signal 06\n");
}

}  // namespace
}  // namespace Engine
