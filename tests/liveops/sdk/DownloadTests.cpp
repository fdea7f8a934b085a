/*
 * Lets a DownloadManager fetch files from a small scripted HTTP server and checks what it reports
 * and what it leaves on disk. Fetch starts a download, whose callbacks write "done " or the number
 * of the failure into heard; Until runs frames until something holds, and Hear waits for the next
 * outcome and takes it away. Kept reads the file itself. The steps within a test build on each
 * other, since the bytes and the record left by one fetch decide what the next one asks for.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <utility>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "liveops/sdk/downloads/DownloadManager.h"
#include "tests/support/TestFolder.h"
#include "tests/support/TestServer.h"

namespace VUV::Liveops::Network {
namespace {

using std::string;

// A server that hangs up after half of a file, unless it is asked for the rest.
class DownloadTest : public testing::Test {
protected:
    // The server shows its own certificate, so the runtime has to be told to trust it before the
    // first fetch.
    DownloadTest() {
        Engine::Journal::Instance().SetEcho(false);
        runtime.web.TrustAuthority(server.Certificate());
    }

    // The order of the branches matters, because one request can fit several. "/wrong", "/nothing"
    // and "/changed" come before the range from 4, as they too are asked for with four bytes on
    // disk, and that range comes before "/half" and "/slow", so that a second try gets the rest
    // instead of being cut off again.
    static void Serve(TestServer::Peer& peer, const string& request) {
        const string end = "\r\nConnection: close\r\n\r\n";
        if (request.find("/missing") != string::npos) {
            peer.Write("HTTP/1.1 404 Not Found\r\nContent-Length: 4" + end + "Gone");
        } else if (request.find("Range: bytes=10-") != string::npos ||
                   request.find("Range: bytes=13-") != string::npos) {
            // The answer to a range that begins at or after the end of a 10 byte file. The total
            // in Content-Range lets the client tell a whole file, 10, from one that is too long,
            // 13.
            peer.Write(
                "HTTP/1.1 416 Range Not Satisfiable\r\nContent-Range: bytes */10\r\nContent-Length: 0" + end);
        } else if (request.find("If-Unmodified-Since: ") != string::npos &&
                   request.find("/changed") != string::npos) {
            peer.Write("HTTP/1.1 412 Precondition Failed\r\nContent-Length: 0" + end);
        } else if (request.find("If-Range: \"old\"") != string::npos &&
                   request.find("/new") != string::npos) {
            peer.Write("HTTP/1.1 200 OK\r\nContent-Length: 10" + end + "ABCDEFGHIJ");
        } else if (request.find("/wrong") != string::npos) {
            // Begins at byte 0 although the rest was asked for; added to the four bytes on disk,
            // it would spoil the file.
            peer.Write("HTTP/1.1 206 Partial Content\r\nContent-Range: bytes 0-5/10\r\nContent-Length: 6" +
                       end + "012345");
        } else if (request.find("/nothing") != string::npos) {
            // Promises four bytes and sends none.
            peer.Write("HTTP/1.1 200 OK\r\nETag: \"new\"\r\nContent-Length: 4" + end);
        } else if (request.find("Range: bytes=4-") != string::npos) {
            peer.Write("HTTP/1.1 206 Partial Content\r\nContent-Length: 6" + end + "456789");
        } else if (request.find("/half") != string::npos) {
            peer.Write("HTTP/1.1 200 OK\r\nETag: \"old\"\r\nContent-Length: 10" + end + "0123");
        } else if (request.find("/slow") != string::npos) {
            peer.Write("HTTP/1.1 200 OK\r\nContent-Length: 10" + end + "0123");
            // Holds the connection open at 4 of 10 bytes, so the download stays at 40 percent
            // until the client gives it up.
            peer.WaitUntilItHangsUp();
        } else {
            peer.Write("HTTP/1.1 200 OK\r\nContent-Length: 10" + end + "0123456789");
        }
    }

    // Outcomes of earlier fetches are forgotten here, but last is not. A failure can be in heard
    // as soon as this returns, before a frame has run.
    void Fetch(const string& path, bool overwrite = false) {
        heard.clear();
        manager.DownloadToDisk({.Url = server.Address() + path,
                                .OnProgress =
                                    [this](const ProgressInfo& info) {
                                        if (info.IsDone) heard += "done ";
                                        last = info.PercentCompleted;
                                    },
                                .OnFailure =
                                    [this](const FailureInfo& info) {
                                        heard += std::to_string(static_cast<int>(info.Kind)) + " ";
                                    },
                                .ProgressCallbackInterval = 0,
                                .Overwrite = overwrite});
    }
    template <class Condition>
    void Until(Condition isSo) {
        // The limit goes by real time, since the runtime's own clock is moved by hand.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!isSo() && std::chrono::steady_clock::now() < end) runtime.RunFrame();
        // A failed ASSERT leaves only this function. The test goes on, and Hear then returns an
        // empty string.
        ASSERT_TRUE(isSo());
    }
    string Hear() {
        Until([this] { return !heard.empty(); });
        // Emptying heard makes the next call wait for a new outcome. Two that arrive in the same
        // frame come back as one string.
        return std::exchange(heard, {});
    }
    string Kept(const string& name) const {
        return runtime.files.Read("downloads/" + name).value_or("nothing");
    }

    // Declared first, so that the server is still there while the manager and the runtime are
    // taken down.
    TestServer server{TestServer::Play(Serve)};
    Engine::Runtime runtime{{.clock = Engine::Clock::Source::Hand}};
    DownloadManager manager;
    string heard;
    float last = 0;
};

TEST_F(DownloadTest, AFileThatWasCutOffGoesOnWhereItEnded) {
    // The query is no part of the name under which the file is kept.
    Fetch("/half/park.png?key=secret");
    EXPECT_EQ(Hear(), "1 ");
    EXPECT_EQ(Kept("park.png"), "0123");
    EXPECT_EQ(manager.Failed().size(), 1u);
    // Four bytes are there, so the rest is asked for from byte 4 and "456789" is added to "0123".
    manager.RetryFailed();
    EXPECT_EQ(Hear(), "done ");
    EXPECT_EQ(Kept("park.png"), "0123456789");

    Fetch("/whole/park.png");
    EXPECT_EQ(Hear(), "3 ") << "it is there";
    Fetch("/whole/park.png", true);
    EXPECT_EQ(Hear(), "done ");
    Fetch("/whole/park.zip");
    EXPECT_EQ(Hear(), "done ") << "another file, though the record's name is the same";
}

TEST_F(DownloadTest, OnlyTheRestOfTheSameFileIsAddedToWhatIsThere) {
    Fetch("/half/park.png");
    EXPECT_EQ(Hear(), "1 ");
    Fetch("/wrong/park.png");
    EXPECT_EQ(Hear(), "1 ");
    // Even with overwrite, the old bytes have to stay until new ones have come.
    for (const bool overwrite : {false, true}) {
        Fetch("/nothing/park.png", overwrite);
        EXPECT_EQ(Hear(), "1 ");
        EXPECT_EQ(Kept("park.png"), "0123");
    }
    // The server sends the new file only if it is asked with the tag "old". Had the empty answer
    // above replaced the recorded tag by "new", the range from 4 would be served and "0123456789"
    // would be kept.
    Fetch("/new/park.png");
    EXPECT_EQ(Hear(), "done ");
    EXPECT_EQ(Kept("park.png"), "ABCDEFGHIJ");
}

TEST_F(DownloadTest, AFileWithoutItsRecordIsWholeOrBeginsAnew) {
    // Ten bytes without a record: the range from 10 is refused with a total of 10, so the file is
    // taken as whole and stays as it is.
    ASSERT_TRUE(runtime.files.Write("downloads/whole.png", "It is here"));
    Fetch("/whole.png");
    EXPECT_EQ(Hear(), "done ");
    EXPECT_EQ(Kept("whole.png"), "It is here");
    Fetch("/whole.png");
    EXPECT_EQ(Hear(), "3 ") << "that is known from now on";
    // Thirteen bytes don't match the total of 10, so the file is fetched from the start.
    ASSERT_TRUE(runtime.files.Write("downloads/longer.png", "It is another"));
    Fetch("/longer.png");
    EXPECT_EQ(Hear(), "done ");
    EXPECT_EQ(Kept("longer.png"), "0123456789");
    // Without a record there is no tag to compare, only a date. The server answers that the file
    // has changed, and all of it is fetched again.
    ASSERT_TRUE(runtime.files.Write("downloads/older.png", "ABCD"));
    Fetch("/changed/older.png");
    EXPECT_EQ(Hear(), "done ");
    EXPECT_EQ(Kept("older.png"), "0123456789");
}

TEST_F(DownloadTest, AnErrorPageIsNoFile) {
    // The second round has to end like the first, so the error page may leave nothing behind that
    // looks like a file.
    for (int i = 0; i < 2; ++i) {
        Fetch("/missing/page.html");
        EXPECT_EQ(Hear(), "0 ");
    }
    EXPECT_EQ(Kept("page.html"), "nothing");
    Fetch("/");
    // Looks at heard directly, because a name that can't be used is refused within the call,
    // without a request.
    EXPECT_EQ(heard, "4 ") << "no name";
    Fetch("/..");
    EXPECT_EQ(heard, "4 ");
}

TEST_F(DownloadTest, APausedFileWaitsAndOneThatIsDiscardedTakesNoOtherAlong) {
    Fetch("/slow/a.png");
    // 4 of 10 bytes have arrived, and the server is now waiting.
    Until([this] { return last == 40; });
    manager.ToggleDownloadsAllowed(false);
    EXPECT_EQ(Hear(), "2 ");
    manager.ToggleDownloadsAllowed(true);
    // Allowing downloads again doesn't start the paused one; it waits until it is resumed.
    EXPECT_EQ(manager.Waiting().size(), 1u);
    manager.ResumeCurrentDownload();
    EXPECT_EQ(Hear(), "done ");
    EXPECT_EQ(Kept("a.png"), "0123456789");

    // b is thrown away and the queue resumed before a single frame has run. The end of b must
    // still be told once, and c must neither be lost nor stopped in its place.
    Fetch("/slow/b.png");
    Fetch("/whole/c.png");
    manager.StopCurrentDownload(StopStrategy::Discard);
    manager.ResumeCurrentDownload();  // while b is still on its way out
    EXPECT_EQ(Hear(), "2 ");
    EXPECT_EQ(Hear(), "done ");
    EXPECT_EQ(Kept("c.png"), "0123456789");
    EXPECT_TRUE(manager.Waiting().empty());

    Fetch("/slow/d.png");
    // last still holds the value of the download before, so this works only if that one didn't end
    // at 40.
    Until([this] { return last == 40; });
    // Stopped this way the file goes to the failed ones, where RetryFailed finds it.
    manager.StopCurrentDownload(StopStrategy::SetFailed);
    EXPECT_EQ(Hear(), "2 ");
    manager.RetryFailed();
    EXPECT_EQ(Hear(), "done ") << "what was stopped can be tried again";
}

}  // namespace
}  // namespace VUV::Liveops::Network
