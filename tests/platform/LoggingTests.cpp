/*
 * Follows messages from the platform's logger to the journal, to callers' own loggers, to the file
 * on the device and to a server played by the fixture. The server side stores the body of each
 * flush request in uploads, under a mutex that Uploads also takes to count them. Build empties the
 * journal after building, so that a test reads only what it logged itself. Batches depend on time,
 * so the tests move the runtime on and wait for the number of uploads to change.
 */
#include <iostream>
#include <nlohmann/json.hpp>
#include <thread>

#include "engine/data/Json.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/logging/RemoteLogger.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform {
namespace {

using Engine::Json;
using std::string;

class LoggingTest : public PlatformTest {
protected:
    // The base class gets this function before mutex and uploads exist, so no request may arrive
    // until the constructor is done.
    LoggingTest() : PlatformTest([this](const string& request) { return Keep(request); }) {}

    // Only the bodies of flush requests are kept, from the 4 characters of the blank line onwards.
    // Every other request gets the same good answer, so nothing is tried again for want of one.
    string Keep(const string& request) {
        std::lock_guard lock(mutex);
        if (request.starts_with("POST /v1/flush "))
            uploads.push_back(request.substr(request.find("\r\n\r\n") + 4));
        return Answer("200 OK", "{}");
    }
    std::size_t Uploads() {
        std::lock_guard lock(mutex);
        return uploads.size();
    }

    std::unique_ptr<VuderazPlatform> Build(PlatformLoggerOptions options, double samplingRate = 0) {
        auto platform = VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
                            .WithLoggerOptions(options)
                            .WithTelemetry({.samplingRate = samplingRate})
                            .Build();
        TakeLog();
        return platform;
    }

    std::mutex mutex;
    std::vector<string> uploads;
};

TEST_F(LoggingTest, ALevelLetsThroughWhatIsAsGrave) {
    // One step beyond the levels at the lower end: at -1 the expected text is substr(6), which is
    // empty, at 3 it is "3210" and at 5 everything.
    for (int level = -1; level <= 5; ++level) {
        const auto platform = Build({PlatformLogLevel(level)});
        const auto& logger = platform->Get<PlatformLogger>();
        logger.LogTrace("5");
        logger.LogDebug("4");
        logger.LogInfo("3");
        logger.LogWarning("2");
        logger.LogError("1");
        logger.LogFatal("0");
        string written;
        for (const auto& entry : Engine::Journal::Instance().TakeNew()) {
            // Each message begins with the number of its level, so '0' and '1', fatal and error,
            // must be the entries of the error kind.
            EXPECT_EQ(entry.kind == Engine::Journal::Kind::Error, entry.text[0] <= '1');
            written += entry.text[0];
        }
        EXPECT_EQ(written, string("543210").substr(5 - level));
    }
}

TEST_F(LoggingTest, AMessageTellsAllThatIsKnownAboutIt) {
    const auto platform = Build({PlatformLogLevel::Debug});
    platform->Identity()->accountId = "a-player";
    const auto& logger = platform->Get<PlatformLogger>();
    // Adding fields makes another logger and leaves this one as it was, which the last expectation
    // of the test checks.
    const PlatformLogger about =
        logger.WithField("requestId", 7).WithFields({{"again", true}, {"url", "/a"}});
    about.LogError(Engine::MakeError("no answer"), "asked {0} of {1:D2}", "one", 2);
    const string log = TakeLog();
    // The first line is the filled-in message; all that follows is one JSON object with the
    // details.
    const std::size_t lineEnd = log.find('\n');
    EXPECT_EQ(log.substr(0, lineEnd), "asked one of 02");
    const Json json = Engine::ParseJson(log.substr(lineEnd));
    EXPECT_EQ(json["Level"], "ERROR");
    EXPECT_EQ(json["PlayerID"], "a-player");
    EXPECT_EQ(json["ProjectID"], "loopride");
    EXPECT_EQ(json["Metadata"].dump(), R"({"again":true,"requestId":7,"url":"/a"})");
    EXPECT_EQ(json["ErrorMessage"], "no answer");
    EXPECT_EQ(json["Message"], "asked one of 02");
    EXPECT_EQ(json["ClientTimestamp"], "2026-01-05T09:00:00Z");
    EXPECT_NE(json["Filename"].get<string>().find("LoggingTests.cpp"), string::npos);

    // Without arguments the braces are plain text, and with too few the whole pattern stays
    // unfilled.
    logger.LogInfo("{0} as it stands");
    logger.LogInfo("{0} and {1}", "too few");
    // 0xff occurs nowhere in UTF-8. Logging it must neither throw nor cost the lines before it.
    logger.LogInfo("broken \xff letters");
    const string plain = TakeLog();
    EXPECT_TRUE(plain.starts_with("{0} as it stands\n"));
    EXPECT_NE(plain.find("\n{0} and {1}\n"), string::npos) << "better unfilled than lost";
    EXPECT_EQ(plain.find("requestId"), string::npos) << "another logger's field";
}

TEST_F(LoggingTest, OtherThreadsLogInTheNextFrameEvenAfterThePlatformWasDisposed) {
    auto platform = Build({PlatformLogLevel::Info});
    const PlatformLogger logger = platform->Get<PlatformLogger>();
    // The copy in the thread logs off the main thread, so the message waits for the next frame and
    // the journal is still empty after the join.
    std::thread([logger] { logger.LogInfo("from elsewhere"); }).join();
    EXPECT_EQ(TakeLog(), "");
    // The message is still waiting and the logger outlives its platform, so neither may depend on
    // the platform being there.
    platform.reset();
    runtime.RunFor(0.1);
    EXPECT_TRUE(TakeLog().starts_with("from elsewhere\n"));
    // On the main thread no frame is needed, not even now.
    logger.LogInfo("late");
    EXPECT_TRUE(TakeLog().starts_with("late\n"));
}

TEST_F(LoggingTest, WhatFailsUnheardIsLoggedWhileThePlatformStands) {
    // Waiting for a frame lets the task be dropped by its caller first, so that nobody is left to
    // hear of the exception.
    const auto fail = []() -> Engine::Task<> {
        co_await Engine::NextFrame();
        throw std::runtime_error("out of sweets");
    };
    auto platform = Build({PlatformLogLevel::Error});
    // In the first round the platform stands and logs the failure itself. It is taken down at the
    // end of the round, so in the second the failure is told in other words by what remains.
    for (const char* text : {"Unhandled exception", "A task failed"}) {
        fail();
        runtime.RunFor(0.1);
        const string log = TakeLog();
        EXPECT_TRUE(log.starts_with(text)) << log;
        EXPECT_NE(log.find("out of sweets"), string::npos) << log;
        platform.reset();
    }
}

TEST_F(LoggingTest, AnErrorThatEndsTheGameIsLoggedOnWhicheverThread) {
    // Other threads may hold a lock at any moment, which a mere copy of the process would wait for in vain.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    PlatformLoggerOptions options{PlatformLogLevel::Error};
    // Written to the error stream with the level in front, because a death test matches only what
    // the dying process writes there.
    options.localLogger = [](PlatformLogLevel level, const string& text) {
        std::cerr << static_cast<int>(level) << text << std::endl;
    };
    const auto end = [&] {
        const auto platform = Build(options);
        // An exception that leaves a thread's function ends the process; the join merely keeps the
        // platform alive until then.
        std::thread([] { throw std::runtime_error("out of sweets"); }).join();
    };
    // The same failure is expected twice, as fatal (0) with its text and after that as an error
    // (1). Line breaks are allowed for in between, as each message has several lines.
    EXPECT_DEATH(end(), "0Unhandled exception(.|\n)*out of sweets(.|\n)*1Unhandled exception");
}

TEST_F(LoggingTest, CallersMayTakeTheMessagesAndNameTheRun) {
    PlatformLoggerOptions options{PlatformLogLevel::Warn};
    string local, remote;
    options.localLogger = [&](PlatformLogLevel, const string& text) { local = text; };
    options.remoteLogger = [&](const LogMessage& message) { remote = message.message; };
    options.remoteLoggerOptions.isEnabled = true;
    options.sessionId = "a-run";
    const auto platform = Build(options);
    platform->Get<PlatformLogger>().LogWarning("few sweets");
    EXPECT_TRUE(local.starts_with("few sweets\n"));
    EXPECT_NE(local.find(R"("SessionID": "a-run")"), string::npos) << local;
    // The remote taker gets the message itself, the local one above a text with all the details
    // behind it.
    EXPECT_EQ(remote, "few sweets");
    // With a local logger of the caller's own, nothing goes to the journal.
    EXPECT_EQ(TakeLog(), "");
    // Long enough for a batch to have been due, as the next test gets one after 6 seconds.
    runtime.RunFor(20);
    EXPECT_EQ(Uploads(), 0) << "they have another taker";
}

TEST_F(LoggingTest, LogsAreSentInBatchesAndAtOnceWhenTheGameIsPutAway) {
    PlatformLoggerOptions options{PlatformLogLevel::Warn};
    options.remoteLoggerOptions.isEnabled = true;
    const auto platform = Build(options);
    const auto& logger = platform->Get<PlatformLogger>();
    runtime.RunFor(6);  // the first batch has what the build itself had to say
    RunUntil([&] { return Uploads() == 1; });

    logger.WithField("Some Key", 1.5).LogWarning("first");
    logger.LogError("zweite Zeile für uns");
    // Logging alone sends nothing, not even for an error; pausing does, without waiting for the
    // batch to be due.
    EXPECT_EQ(Uploads(), 1);
    runtime.app.SetPaused(true);
    RunUntil([&] { return Uploads() == 2; });
    // Reading uploads without the lock relies on the count just seen: both letters are complete,
    // and no other is expected.
    const Json body = Engine::ParseJson(uploads[1]);
    EXPECT_EQ(body["project_id"], "loopride");
    EXPECT_EQ(body["project_name"], "com.loopride.game");
    EXPECT_TRUE(body["device_id"].is_null());
    ASSERT_EQ(body["messages"].size(), 2);
    EXPECT_EQ(body["messages"][0]["level"], "WARN");
    EXPECT_EQ(body["messages"][0]["metadata"].dump(), R"({"Some Key":1.5})");
    EXPECT_EQ(body["messages"][1]["message"], "zweite Zeile für uns");
    runtime.app.SetPaused(false);
    runtime.RunFor(20);
    EXPECT_EQ(Uploads(), 2) << "there was nothing to tell";
}

TEST_F(LoggingTest, HowTheLogIsSentDoesntStandInItNorIsItMeasured) {
    PlatformLoggerOptions options{PlatformLogLevel::Debug};
    options.remoteLoggerOptions.isEnabled = true;
    // Measurements are told in the log, once.
    for (const auto& [samplingRate, uploadsOfAll] : {std::pair(0.0, 1U), std::pair(1.0, 2U)}) {
        // The fixture serves both rounds, so the letters of the first must not be counted in the
        // second.
        uploads.clear();
        const auto platform = Build(options, samplingRate);
        for (unsigned n = 1; n <= uploadsOfAll; ++n) {
            // Without sampling one letter comes, with full sampling a second one with the
            // measurements; the second is given 12 seconds, the first 6.
            runtime.RunFor(n * 6);
            RunUntil([&] { return Uploads() == n; });
        }
        // If sending were itself logged or measured, each letter would give cause for the next,
        // and a minute would show it.
        runtime.RunFor(60);
        EXPECT_EQ(Uploads(), uploadsOfAll) << "each would bring another";
    }
}

TEST_F(LoggingTest, WhatARunLogsLastArrivesWithTheNext) {
    PlatformLoggerOptions options{PlatformLogLevel::Warn};
    options.remoteLoggerOptions.isEnabled = true;
    {
        const auto platform = Build(options);
        platform->Get<PlatformLogger>().LogError("broken");
        // An error is on the disk while the platform still stands. For the warning below it is
        // enough that it gets there when the platform is taken down.
        EXPECT_NE(folder.Read("store/Production-Data/logs.json").find("broken"), string::npos)
            << "it may end the game";
        platform->Get<PlatformLogger>().LogWarning("bye");
    }
    // Taking the platform down sends nothing. The next run finds the file and sends it.
    EXPECT_EQ(Uploads(), 0);
    const auto next = Build(options);
    RunUntil([&] { return Uploads() > 0; });
    EXPECT_NE(uploads[0].find(R"("message":"bye")"), string::npos) << uploads[0];
    EXPECT_TRUE(Engine::ParseJson(uploads[0]).contains("device_id")) << "as every letter has it";
}

TEST_F(LoggingTest, WhenTheLogIsFullItsEndIsKept) {
    PlatformLoggerOptions options{PlatformLogLevel::Warn};
    options.remoteLoggerOptions.isEnabled = true;
    const auto platform = Build(options);
    // More than the log holds, so the oldest lines have to go.
    for (int n = 0; n < 2'500; ++n) platform->Get<PlatformLogger>().LogWarning("line {0}.", n);
    // Logged as an error so that the file is written at once and can be read while the platform
    // stands.
    platform->Get<PlatformLogger>().LogError("broken");
    const string kept = folder.Read("store/Production-Data/logs.json");
    EXPECT_NE(kept.find("broken"), string::npos);
    EXPECT_EQ(kept.find("line 0."), string::npos);
}

TEST_F(LoggingTest, TheLogOfNoProjectStaysOnTheDevice) {
    PlatformLoggerOptions options{PlatformLogLevel::Warn};
    options.remoteLoggerOptions.isEnabled = true;
    // Not made with Build, which would empty the journal and with it the message looked for here.
    // Sending is switched on, and yet without a project no RemoteLogger is made.
    const auto platform = VuderazPlatformBuilder({.projectId = "", .shouldSkipAuthentication = true})
                              .WithLoggerOptions(options)
                              .Build();
    EXPECT_NE(TakeLog().find("no project identifier was set"), string::npos);
    EXPECT_FALSE(platform->Find<RemoteLogger>());
}

}  // namespace
}  // namespace Vuderaz::Platform
