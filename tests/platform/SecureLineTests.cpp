/*
 * Drives a MetagameConnection over real sockets against small servers that cut the line, stay
 * silent, dawdle or show the wrong key, and checks how its requests end. The fixture runs the
 * game's frames and counts lost connections, while each server handles its peer in a function
 * given to TestServer. Believe must come before Connect, since it sets both the authority that is
 * trusted and the address that the game's host leads to. Builder is the well-behaved server, with
 * budgets that make it hang up at a chosen byte or frame.
 */
#include "platform/metagame/SecureLine.h"

#include <gtest/gtest.h>

#include <atomic>
#include <limits>
#include <map>
#include <thread>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/storage/Files.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/metagame/MetagameConnection.h"
#include "protocol/error.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/Match3Routes.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/state.pb.h"
#include "tests/support/TestServer.h"

namespace Vuderaz::Platform {
namespace {

using Brannock::Frame;
using Brannock::FrameKind;
using Rivoze::Server::Routes::Match3Routes;
using Rivoze::Server::Routes::StateRoutes;
using std::string;

// The game, and its connection over real sockets to whatever the test lets listen.
class SecureLineTest : public testing::Test {
protected:
    SecureLineTest() {
        Engine::Journal::Instance().SetEcho(false);
        connection.OnDisconnected.Subscribe([this](const auto&) { ++losses; });
    }

    void Believe(const TestServer& server) {
        runtime.web.TrustAuthority(server.Certificate());
        runtime.web.Reroute(PlatformServiceHosts::GameHost, server.Address().substr(8));
    }
    // A fatal assertion returns from this function only, and needs it to return void.
    void RunUntil(const std::function<bool()>& condition) {
        const auto begun = std::chrono::steady_clock::now();
        while (!condition()) {
            runtime.RunFrame();
            ASSERT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(30));
        }
    }
    template <class T>
    T Await(Engine::Task<T> task) {
        RunUntil([&] { return task.IsDone(); });
        return task.Get();
    }

    Engine::Runtime runtime{{Engine::Clock::Source::Hand}};
    PlatformIdentity player{.accountId = "ann"};
    PlatformMetrics metrics{runtime.clock, {}};
    // The factory below reads both whenever it makes a line, so a test can change them before its
    // next Connect. A line that already exists keeps what it was given.
    std::chrono::seconds patience{4}, patienceWithAnswers{30};
    MetagameConnection connection{
        [this](Brannock::Address server, Brannock::Line::Listener listener) {
            server.patience = patience;
            server.patienceWithAnswers = patienceWithAnswers;
            return std::make_unique<Brannock::SecureLine>(server, std::move(listener));
        },
        {},
        player,
        []() -> Engine::Task<Engine::Result<Brannock::Handshake>> { co_return Brannock::Handshake{}; },
        metrics,
        {}};
    // Counts disconnects that the test itself asks for, too.
    int losses = 0;
};

// Keeps a player's buildings as a proper server does, and hangs up after so many bytes of its own, over all
// connections, or after so many frames that it has heard.
struct Builder {
    // Both budgets run on across connections, so a cut may fall into a later one.
    int bytesLeft = std::numeric_limits<int>::max();
    int framesLeft = std::numeric_limits<int>::max();
    bool isSlow = false;
    int built = 0;
    std::uint32_t lastQueued = 0;

    // Sends as much of the frame as the budget allows and returns false if that wasn't all of it.
    // With 15 bytes left and frames of 10, the first goes out whole, the second stops after 5 and
    // the budget stands at -5, which counts as 0 from then on. At size 0 the loop isn't entered,
    // so its step of 0 does no harm.
    bool Say(TestServer::Peer& peer, const Frame& frame) {
        const string bytes = ToBytes(frame);
        const std::size_t size = std::min<std::size_t>(bytes.size(), std::max(0, bytesLeft));
        bytesLeft -= static_cast<int>(bytes.size());
        for (std::size_t i = 0; i < size; i += isSlow ? 1 : size) {
            if (!peer.Write(std::string_view(bytes).substr(i, isSlow ? 1 : size))) return false;
        }
        return size == bytes.size();
    }

    bool Answer(TestServer::Peer& peer, const Frame& frame) {
        switch (frame.kind) {
            case FrameKind::Handshake: return Say(peer, {FrameKind::Welcome});
            case FrameKind::QueuedRequest:
                // A queued request that is sent again after a break keeps its id and must not
                // build twice: ids 1, 1, 2 add 1, 0 and 1. It is still answered, or the game would
                // go on waiting for it.
                built += std::exchange(lastQueued, frame.id) != frame.id;
                [[fallthrough]];
            default: return Say(peer, {FrameKind::Answer, frame.id});
        }
    }

    // Bytes may arrive in any portions, so the reader gathers them and the inner loop takes out
    // each frame that is complete. It stops both when more bytes are needed and when they make no
    // sense. An empty read means that the peer has gone.
    void operator()(TestServer::Peer& peer) {
        Brannock::FrameReader reader(Brannock::longestFromGame);
        for (string bytes = peer.Read(); !bytes.empty(); bytes = peer.Read()) {
            reader.Add(bytes);
            for (auto frame = reader.Next(); frame && *frame; frame = reader.Next()) {
                // Only once.
                if (framesLeft-- == 0 || !Answer(peer, **frame)) {
                    // With both budgets lifted, the game's next connection is served to the end,
                    // and the session can finish.
                    bytesLeft = framesLeft = std::numeric_limits<int>::max();
                    return;
                }
            }
        }
    }
};

TEST_F(SecureLineTest, WhereverAConnectionBreaksNothingIsLostDoubledOrLeftWaiting) {
    Builder builder;
    const TestServer server(TestServer::Talk(std::ref(builder)));
    Believe(server);

    const auto play = [&] {
        int ended = 0;
        // The coroutine counts a request as ended whether it was answered or failed. It refers to
        // ended and to this lambda, so play must not return before all four have come to an end.
        const auto count = [&](auto task) -> Engine::Task<> {
            const auto asking = task;
            (void)co_await asking;
            ++ended;
        };
        const int builtBefore = builder.built;
        count(connection.QueueRequest(StateRoutes::UpgradeSectionItem, {}));
        count(connection.QueueRequest(StateRoutes::UpgradeSectionItem, {}));
        bool hasAsked = false;
        // Each round connects, trying again if the cut falls into the handshake, and lasts until
        // everything has ended or the connection is lost. The two queued requests are made before
        // there is any connection and must outlive breaks. The two plain ones are made once, after
        // the first success, and may end by failing.
        while (ended < 4) {
            while (!Await(connection.Connect())) {
            }
            if (!std::exchange(hasAsked, true)) {
                count(connection.Request(Match3Routes::Start, {}));
                count(connection.Request(Match3Routes::Finish, {}));
            }
            connection.queued.ResumeRequests();
            const int before = losses;
            RunUntil([&] { return ended == 4 || losses > before; });
        }
        runtime.RunFrame();
        EXPECT_EQ(ended, 4);
        EXPECT_EQ(builder.built - builtBefore, 2);
        // Waits until the line is really down, so that the next session starts with a handshake of
        // its own.
        connection.Disconnect();
        RunUntil([&] { return !connection.IsConnected(); });
        runtime.RunFrame();
    };
    // The server says five things in a session, a welcome and four answers, reckoned at ten bytes
    // each. Cutting after 0 to 50 bytes therefore tries every place within them, and the end.
    constexpr int bytesOfASession = 5 * 10;
    for (int bytes = 0; bytes <= bytesOfASession; ++bytes) {
        SCOPED_TRACE("cut after " + std::to_string(bytes) + " bytes");
        builder.bytesLeft = bytes;
        builder.isSlow = bytes % 5 == 0;
        play();
    }
    // The game sends five frames as well: a handshake and four requests. At 0 the server hangs up
    // on hearing the handshake, at 4 on hearing the last request.
    for (int frames = 0; frames <= 5; ++frames) {
        SCOPED_TRACE("cut after " + std::to_string(frames) + " frames");
        builder.framesLeft = frames;
        play();
    }
}

TEST_F(SecureLineTest, OnlyAServerThatIsVouchedForIsBelieved) {
    const TestServer server{TestServer::Talk(Builder())};
    Believe(server);
    // Changes the authority alone. The route that Believe has set stays, so the refusal isn't due
    // to the address.
    runtime.web.TrustAuthority("");
    EXPECT_FALSE(Await(connection.Connect()));
    Believe(server);
    EXPECT_TRUE(Await(connection.Connect()));
    connection.Disconnect();
}

TEST_F(SecureLineTest, NobodyWaitsForAServerThatMakesNoSenseOrIsSilent) {
    const TestServer nonsense([](TestServer::Peer& peer) {
        peer.Write("HTTP/1.1 200 OK\r\n\r\n");
        peer.WaitUntilItHangsUp();
    });
    Believe(nonsense);
    EXPECT_FALSE(Await(connection.Connect()));

    const TestServer silent([](TestServer::Peer& peer) { peer.WaitUntilItHangsUp(); });
    Believe(silent);
    // Must be set before Connect, which hands it to the new line.
    patience = std::chrono::seconds(0);
    EXPECT_FALSE(Await(connection.Connect()));
}

TEST_F(SecureLineTest, ARequestThatTheServerHasForgottenEndsWithTheConnectionOrByItself) {
    const TestServer forgetful([](TestServer::Peer& peer) {
        peer.Read();
        peer.Write(ToBytes(Frame{FrameKind::Welcome}));
        peer.WaitUntilItHangsUp();
    });
    Believe(forgetful);
    patienceWithAnswers = std::chrono::seconds(0);
    ASSERT_TRUE(Await(connection.Connect()));
    // This request has a limit of its own, so it ends with a timeout and leaves the connection
    // standing. The next one has none and ends only when the line gives up, which is the single
    // loss awaited below.
    const auto timed = Await(connection.Request(Match3Routes::Finish, {}, std::chrono::milliseconds(100)));
    ASSERT_FALSE(timed);
    EXPECT_EQ(Engine::ErrorAs<MetagameServerError>(timed.error())->Code(), MetagameServerError::timeout);
    EXPECT_TRUE(connection.IsConnected()) << "it has a time of its own";

    EXPECT_FALSE(Await(connection.Request(Match3Routes::Finish, {})));
    RunUntil([&] { return losses == 1; });
}

TEST_F(SecureLineTest, AnswersBehindALongOneAreAwaitedHoweverSlowTheLineIs) {
    const TestServer slow([](TestServer::Peer& peer) {
        Brannock::FrameReader reader(Brannock::longestFromGame);
        peer.Read();
        peer.Write(ToBytes(Frame{FrameKind::Welcome}));
        for (string bytes = peer.Read(); !bytes.empty(); bytes = peer.Read()) {
            reader.Add(bytes);
            for (auto frame = reader.Next(); frame && *frame; frame = reader.Next()) {
                if ((*frame)->kind != FrameKind::Request) continue;
                // The answer has to wait behind this push. At 70 milliseconds a byte its eleven
                // characters of text alone take 0.77 seconds, with the frame's other bytes on top,
                // against a patience of one second.
                for (const char byte : ToBytes(Frame{FrameKind::Push, 0, "long", "as ever"})) {
                    std::this_thread::sleep_for(std::chrono::milliseconds(70));
                    peer.Write({&byte, 1});
                }
                peer.Write(ToBytes(Frame{FrameKind::Answer, (*frame)->id}));
            }
        }
    });
    Believe(slow);
    patienceWithAnswers = std::chrono::seconds(1);
    ASSERT_TRUE(Await(connection.Connect()));
    EXPECT_TRUE(Await(connection.Request(Match3Routes::Start, {})));
    connection.Disconnect();
}

// An authority may be deceived; whoever knows the server's own key can't.
TEST_F(SecureLineTest, OnlyTheServerWithThePinnedKeyIsBelieved) {
    const auto play = [](TestServer::Peer& peer) { Builder()(peer); };
    const TestServer server{TestServer::Talk(play)}, other{TestServer::Talk(play)};
    Believe(server);
    // A reference, so that what is added here counts for the connection's next attempt. The first
    // key pinned belongs to the other server, and the one that answers is refused although its
    // authority is trusted.
    Brannock::PinnedKeys& keys = connection.Server().pinnedKeys;
    EXPECT_FALSE(keys.Add("no certificate"));
    ASSERT_TRUE(keys.Add(*Engine::ReadWholeFile(other.Certificate())));
    EXPECT_FALSE(Await(connection.Connect()));
    keys.isSkipped = true;
    EXPECT_TRUE(Await(connection.Connect()));
    connection.Disconnect();
    // Exactly one: the refused attempt above is no loss, but a disconnect is.
    RunUntil([&] { return losses == 1; });
    ASSERT_TRUE(keys.Add(*Engine::ReadWholeFile(server.Certificate())));
    EXPECT_TRUE(Await(connection.Connect()));
    connection.Disconnect();
    RunUntil([&] { return losses == 2; });
}

}  // namespace
}  // namespace Vuderaz::Platform
