/*
 * Runs the web client of a real Runtime against a TLS server on this machine and checks what comes
 * back. The fixture's server picks its behaviour by the path asked for, so a test chooses a reply,
 * a stall or a broken connection through its URL. Ask sends a request, blocks until the transfer
 * is over and then runs two frames, because a callback hears of its answer in a frame and not
 * before. Tests that abort, await or watch progress use Send directly. The Runtime's clock is
 * driven by hand, while transfers go on between frames.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "tests/support/TestFolder.h"
#include "tests/support/TestServer.h"

namespace Engine {
namespace {

using namespace std::chrono_literals;
using std::string;

// The headers are pasted in as they are, so each one given must end in \r\n itself; Content-Length
// is counted from the body.
string Answer(const string& status, const string& body, const string& headers = "") {
    return "HTTP/1.1 " + status + "\r\n" + headers + "Content-Length: " + std::to_string(body.size()) +
           "\r\nConnection: close\r\n\r\n" + body;
}

// For "GET /echo?x=1 HTTP/1.1" the path starts at 4 and ends before the question mark at 9, which
// gives "/echo"; without a query it ends at the next space.
string PathOf(const string& request) {
    const std::size_t from = request.find(' ') + 1;
    return request.substr(from, request.find_first_of(" ?", from) - from);
}

class WebTest : public testing::Test {
protected:
    WebTest() {
        Journal::Instance().Reset();
        Journal::Instance().SetEcho(false);
        runtime.web.TrustAuthority(server.Certificate());
    }

    static void Serve(TestServer::Peer& peer, const string& request) {
        const string path = PathOf(request);
        if (path == "/echo") {
            peer.Write(Answer("200 OK", request, "X-Fruit: pear\r\nX-Empty:\r\n"));
        } else if (path == "/slow") {
            // Ten bytes of the hundred announced and then silence, so the client can neither
            // finish nor see the connection end.
            peer.Write("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n0123456789");
            peer.WaitUntilItHangsUp();
        } else if (path == "/silent") {
            peer.WaitUntilItHangsUp();
        } else if (path == "/cut-off") {
            peer.Write("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n0123456789");
        } else if (path == "/endless") {
            const string megabyte(1 << 20, 'x');
            for (bool listens = peer.Write("HTTP/1.1 200 OK\r\n\r\n"); listens;)
                listens = peer.Write(megabyte);
        } else if (path == "/nonsense") {
            peer.Write("What? I am no server.\r\n\r\n");
        } else if (path == "/round") {
            peer.Write(Answer("302 Found", "", "Location: /round\r\n"));
        } else if (path == "/unprotected") {
            peer.Write(Answer("302 Found", "", "Location: http://127.0.0.1:9/\r\n"));
        } else if (path == "/disk") {
            peer.Write(Answer("302 Found", "", "Location: file:///etc/hostname\r\n"));
        } else if (path == "/part" && request.find("Range: bytes=4-") != string::npos) {
            // The rest of "0123456789" from the fifth byte on. A /part request with neither range
            // falls through to the whole text with 200.
            peer.Write(Answer("206 Partial Content", "456789"));
        } else if (path == "/part" && request.find("Range: bytes=0-") != string::npos) {
            peer.Write(Answer("206 Partial Content", "0123456789", "Content-Range: bytes 0-9/10\r\n"));
        } else if (path == "/part" || path == "/whole") {
            peer.Write(Answer("200 OK", "0123456789"));
        } else {
            peer.Write(Answer("404 Not Found", "no such thing"));
        }
    }

    WebRequest Request(const string& path) const { return {server.Address() + path}; }

    // Waits as the game would: frame by frame.
    WebAnswer Ask(WebRequest request) {
        std::optional<WebAnswer> answer;
        const WebTransfer transfer = runtime.web.Send(std::move(request), [&](const WebAnswer& arrived) {
            EXPECT_FALSE(answer) << "it arrived twice";
            answer = arrived;
        });
        transfer.Wait();
        EXPECT_FALSE(answer) << "it arrived outside a frame";
        runtime.RunFrame();
        // A second frame, so that an answer told twice is caught by the expectation in the
        // callback.
        runtime.RunFrame();
        EXPECT_TRUE(answer);
        return answer.value_or(WebAnswer());
    }

    // The order matters: members are destroyed in reverse, so the runtime ends while its server
    // still runs and the folder of its store is still there.
    TestFolder folder;
    TestServer server{Serve};
    Runtime runtime{{Clock::Source::Hand, {}, folder.path / "store"}};
};

TEST_F(WebTest, EverythingAskedForReachesTheServerAndComesBack) {
    for (const char* method : {"GET", "POST", "PUT", "PATCH"}) {
        for (const string body : {"", "{\"a\": 1}"}) {
            WebRequest request = Request("/echo?x=1&y=a b");
            request.method = method;
            request.headers.Set("X-Token", "old");
            // Names are compared without regard to case: this replaces the value, while the first
            // spelling, X-Token, is what gets sent.
            request.headers.Set("x-token", "new");
            request.body = body;
            const WebAnswer answer = Ask(request);
            EXPECT_EQ(answer.result, WebResult::Success);
            EXPECT_EQ(answer.status, 200);
            EXPECT_EQ(answer.error, "");
            EXPECT_EQ(answer.headers.Find("x-fruit"), "pear");
            EXPECT_TRUE(answer.data.starts_with(method + string(" /echo?x=1&y=a%20b HTTP/1.1\r\n")))
                << answer.data;
            EXPECT_NE(answer.data.find("X-Token: new\r\n"), string::npos) << answer.data;
            EXPECT_EQ(answer.data.find("old"), string::npos) << answer.data;
            EXPECT_TRUE(answer.data.ends_with("\r\n\r\n" + body)) << answer.data;
        }
    }
}

TEST_F(WebTest, EveryFailureIsToldAndNoneTellsASecret) {
    runtime.preferences.Set("a", 1);
    const std::tuple<string, WebResult, int> cases[]{
        {server.Address() + "/missing", WebResult::ProtocolError, 404},
        {server.Address() + "/cut-off", WebResult::ConnectionError, 200},
        {server.Address() + "/nonsense", WebResult::ConnectionError, 0},
        {server.Address() + "/endless", WebResult::DataProcessingError, 200},
        {server.Address() + "/round", WebResult::ProtocolError, 302},
        {server.Address() + "/unprotected", WebResult::ProtocolError, 302},
        {server.Address() + "/disk", WebResult::ProtocolError, 302},
        {"https://127.0.0.1:9/", WebResult::ConnectionError, 0},
        {"https://localhost:" + server.Address().substr(18) + "/echo", WebResult::ConnectionError, 0},
        {"http://", WebResult::ConnectionError, 0},
        {"gopher://127.0.0.1/", WebResult::ConnectionError, 0},
    };
    for (const auto& [url, result, status] : cases) {
        WebRequest request{url + "?key=secret"};
        request.headers.Set("Authorization", "Basic secret");
        const WebAnswer answer = Ask(request);
        EXPECT_EQ(answer.result, result) << url << ": " << answer.error;
        EXPECT_EQ(answer.status, status) << url << ": " << answer.error;
        EXPECT_FALSE(answer.error.empty()) << url;
        EXPECT_EQ(answer.error.find("secret"), string::npos) << answer.error;
    }
    // An empty path takes back the trust given in the fixture, so a request that would have
    // succeeded now fails.
    runtime.web.TrustAuthority({});
    const WebAnswer stranger = Ask(Request("/echo"));
    EXPECT_EQ(stranger.result, WebResult::ConnectionError) << "nobody vouches for it any more";
    EXPECT_TRUE(Journal::Instance().TakeNew().empty());
}

// A request that went through the proxy named here would fail, so success shows it was passed by.
// The variable holds for the whole process and is therefore removed before the test ends.
TEST_F(WebTest, NoProxyStandsBetweenTheGameAndThisMachine) {
    ::setenv("https_proxy", "http://127.0.0.1:9", 1);
    runtime.web.Reroute("shop.loopride.example", "127.0.0.1:9");  // where it was before
    runtime.web.Reroute("shop.loopride.example", server.Address().substr(string("https://").size()));
    const WebAnswer direct = Ask(Request("/echo"));
    WebRequest request = Request("/echo");
    request.url = "https://shop.loopride.example/echo";
    const WebAnswer rerouted = Ask(request);
    ::unsetenv("https_proxy");
    EXPECT_EQ(direct.error, "");
    EXPECT_EQ(rerouted.error, "");
}

TEST_F(WebTest, AHeaderThatWouldBreakTheRequestIsRefused) {
    WebHeaders headers;
    EXPECT_THROW(headers.Set("X-Token", ""), std::invalid_argument);
    EXPECT_THROW(headers.Set("X-Token", "a\r\nX-Other: b"), std::invalid_argument);
    EXPECT_THROW(headers.Set("X-Token: a", "b"), std::invalid_argument);
    EXPECT_EQ(headers.begin(), headers.end());
}

TEST_F(WebTest, SlowServersAreLeftAfterTheTimeGivenOrWhenTheGameWantsTo) {
    WebRequest timed = Request("/slow");
    // Ask runs no frame while it waits, so this second has to run out without the test moving the
    // clock.
    timed.timeout = 1s;
    const WebAnswer late = Ask(timed);
    EXPECT_TRUE(late.IsTimeout()) << late.error;
    EXPECT_EQ(late.result, WebResult::ConnectionError);

    int told = 0;
    const WebTransfer transfer = runtime.web.Send(Request("/slow"), [&](const WebAnswer&) { ++told; });
    while (transfer.Received() < 10) std::this_thread::yield();
    EXPECT_EQ(transfer.Expected(), 100);
    EXPECT_FLOAT_EQ(transfer.Progress(), 0.1f);
    EXPECT_FALSE(transfer.IsDone());
    // Aborting does not call back at once; like other answers this one waits for a frame, and it
    // comes once. The status stays 200, as the header had already arrived.
    transfer.Abort();
    EXPECT_EQ(told, 0);
    EXPECT_TRUE(transfer.Wait().IsAborted());
    EXPECT_EQ(transfer.Wait().status, 200);
    runtime.RunFor(0.1);
    EXPECT_EQ(told, 1);
}

TEST_F(WebTest, AnotherHostLearnsNothingAboutThePlayer) {
    std::atomic<int> visits = 0;
    TestServer other([&](TestServer::Peer& peer, const string& request) {
        ++visits;
        peer.Write(Answer("200 OK", request));
    });
    // Must come after other, whose address its handler uses. /near leads back to guide itself,
    // /far and /keep lead to other; /keep does so with 307, which asks for method and body to be
    // kept.
    TestServer guide([&](TestServer::Peer& peer, const string& request) {
        const string path = PathOf(request);
        const string target = path == "/near" ? "/there" : other.Address() + "/there";
        peer.Write(path == "/there" ? Answer("200 OK", request)
                                    : Answer(path == "/keep" ? "307 Temporary Redirect" : "302 Found", "",
                                             "Location: " + target + "\r\n"));
    });
    folder.Write("both.pem", folder.Read(guide.Certificate()) + folder.Read(other.Certificate()));
    runtime.web.TrustAuthority(folder.path / "both.pem");

    const auto ask = [&](const string& path, const string& method) {
        WebRequest request{guide.Address() + path, method};
        request.headers.Set("Player-Token", "secret");
        if (method == "POST") request.body = "secret";
        return Ask(request);
    };
    EXPECT_NE(ask("/near", "GET").data.find("Player-Token: secret"), string::npos);
    EXPECT_EQ(visits, 0);
    // After a 302 to the other host the request arrives as GET without body or token, even if it
    // began as POST.
    for (const char* method : {"GET", "POST"}) {
        const WebAnswer far = ask("/far", method);
        EXPECT_TRUE(far.data.starts_with("GET /there")) << far.error << far.data;
        EXPECT_EQ(far.data.find("secret"), string::npos) << far.data;
    }
    EXPECT_EQ(visits, 2);
    // Following a 307 would hand the body to the other host, so the client stops there and returns
    // the redirect as its answer; visits stays at 2.
    EXPECT_EQ(ask("/keep", "POST").status, 307);
    EXPECT_EQ(visits, 2);
}

TEST_F(WebTest, DownloadsLandInFilesWholeOrPieceByPiece) {
    const std::filesystem::path file = folder.path / "new folder/file";
    const auto download = [&](const string& path, bool resumes) {
        WebRequest request = Request(path);
        request.file = {file, resumes};
        return request;
    };
    EXPECT_TRUE(Ask(download("/whole", false)).IsSuccess());
    EXPECT_EQ(folder.Read(file), "0123456789");
    const WebAnswer missing = Ask(download("/missing", false));
    EXPECT_EQ(missing.result, WebResult::ProtocolError) << missing.error;
    EXPECT_EQ(missing.data, "no such thing");
    EXPECT_FALSE(Ask(download("/cut-off", false)).IsSuccess());
    const WebTransfer aborted = runtime.web.Send(download("/slow", false));
    while (aborted.Received() < 10) std::this_thread::yield();
    aborted.Abort();
    aborted.Wait();
    EXPECT_EQ(folder.Read(file), "0123456789") << "only a whole one takes its place";
    // One entry is left: neither the broken nor the aborted download leaves a partial file beside
    // the good one.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(file.parent_path()), {}), 1);

    // Letters in place of digits show which bytes were kept: "abcd" from the disk, "456789" from
    // the server.
    folder.Write(file, "abcd");
    WebRequest rest = download("/part", true);
    rest.headers.Set("Range", "bytes=4-");
    EXPECT_TRUE(Ask(rest).IsSuccess());
    EXPECT_EQ(folder.Read(file), "abcd456789");
    rest.url = server.Address() + "/whole";
    EXPECT_TRUE(Ask(rest).IsSuccess());
    EXPECT_EQ(folder.Read(file), "0123456789") << "sent whole, it must not be added to the part";
    EXPECT_FALSE(Ask(download("/cut-off", true)).IsSuccess());
    EXPECT_EQ(folder.Read(file), "0123456789") << "the part stays";

    std::filesystem::remove(file);
    rest = download("/part", true);
    rest.headers.Set("Range", "bytes=0-");
    EXPECT_TRUE(Ask(rest).IsSuccess());
    EXPECT_EQ(folder.Read(file), "0123456789");
}

TEST_F(WebTest, LocalFilesAnswerLikeServers) {
    folder.Write("a file.txt", "content");
    // The space in the name goes into the URL unescaped and must still find the file.
    const string address = "file://" + folder.path.string() + "/";
    const WebAnswer found = Ask({address + "a file.txt"});
    EXPECT_TRUE(found.IsSuccess()) << found.error;
    EXPECT_EQ(found.status, 200);
    EXPECT_EQ(found.data, "content");
    EXPECT_EQ(Ask({address + "missing"}).status, 404);
}

// Starts at once and runs on although callers drop the returned Task. The transfer is held by
// value; told is a reference, so the string must outlive the task, even when that is cancelled.
Task<> TellOutcome(WebTransfer transfer, string& told) {
    const Task<WebAnswer> answering = transfer.Answer();
    try {
        const WebAnswer answer = co_await answering;
        told = std::to_string(answer.status);
    } catch (const OperationCancelled&) {
        told = "cancelled";
    }
}

TEST_F(WebTest, TasksWaitForAnswersAndAreCancelledWhenTheGameEnds) {
    // Declared outside the block, because "cancelled" is written into last while game is being
    // destroyed.
    string first, again, last;
    {
        Runtime game{{Clock::Source::Hand}};
        game.web.TrustAuthority(server.Certificate());
        const WebTransfer transfer = game.web.Send(Request("/whole"));
        TellOutcome(transfer, first);
        transfer.Wait();
        EXPECT_EQ(first, "");
        game.RunFor(0.1);
        EXPECT_EQ(first, "200");
        // The transfer is already over and told, so this await goes through without another frame.
        TellOutcome(transfer, again);
        EXPECT_EQ(again, "200");
        TellOutcome(game.web.Send(Request("/silent")), last);
        game.RunFor(0.1);
        EXPECT_EQ(last, "");
    }
    EXPECT_EQ(last, "cancelled");
}

TEST_F(WebTest, NothingLeavesBeforeWhatItToldIsStored) {
    runtime.preferences.Set("coins", 5);
    runtime.web.Send(Request("/silent"));
    // Copied right after Send, with no frame and no wait, and while the runtime still lives, so
    // none of these can have done the saving. The 5 must already be on disk.
    std::filesystem::copy(folder.path / "store", folder.path / "as if killed now");
    EXPECT_EQ(PreferenceStore(folder.path / "as if killed now").Get("coins", 0), 5);
}

}  // namespace
}  // namespace Engine
