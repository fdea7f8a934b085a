/*
 * Checks how a trusted time is won from time servers or a web address, kept through pauses and
 * restarts, and given up when the device's clock is turned. The servers are UDP sockets on this
 * machine that answer only when a test tells them to, and the runtime's clock is set by hand. A
 * question must be received before it can be answered, because it brings the address and the
 * number that the answer needs. The waiting helpers run frames until something happens, so a
 * missing question or answer shows as a test that never ends.
 */
#include "localization/time/SafeDateTime.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "localization/time/NtpClock.h"
#include "tests/support/TestFolder.h"
#include "tests/support/TestServer.h"

namespace Vuderaz::Services {
namespace {

using Engine::DateTime;
using Engine::Journal;
using namespace std::chrono_literals;

using Packet = std::vector<std::uint8_t>;

// A time server of one test's own, on this machine. It answers when the test says so.
class UdpServer {
public:
    // The socket doesn't block, so that Question can return at once when nothing has come.
    UdpServer() : descriptor(::socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK, 0)) {
        // The port stays 0, which lets the system pick a free one; getsockname then tells which it
        // is.
        sockaddr_in address{.sin_family = AF_INET};
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof(address);
        ::bind(descriptor, reinterpret_cast<const sockaddr*>(&address), length);
        ::getsockname(descriptor, reinterpret_cast<sockaddr*>(&address), &length);
        port = ntohs(address.sin_port);
    }
    ~UdpServer() { ::close(descriptor); }
    // A copy would close the same descriptor a second time.
    UdpServer(const UdpServer&) = delete;
    UdpServer& operator=(const UdpServer&) = delete;

    std::string Address() const { return "127.0.0.1:" + std::to_string(port); }
    // Empty when nobody has asked.
    Packet Question() {
        Packet packet(100);
        socklen_t length = sizeof(client);
        const ssize_t size = ::recvfrom(descriptor, packet.data(), packet.size(), 0,
                                        reinterpret_cast<sockaddr*>(&client), &length);
        // recvfrom gives -1 when nothing is waiting, and that becomes an empty packet.
        packet.resize(static_cast<std::size_t>(std::max<ssize_t>(size, 0)));
        // The asker's number stands in the last 8 of the 48 bytes, where NTP keeps the sending
        // time. An answer has to repeat it in bytes 24 to 31.
        if (packet.size() >= 48) std::copy_n(packet.begin() + 40, 8, number.begin());
        return packet;
    }
    // With the number that came with the question.
    void Answer(Packet packet) const {
        if (packet.size() >= 32) std::ranges::copy(number, packet.begin() + 24);
        Send(packet);
    }
    // Sends the packet as it is, without the number, to whoever asked last. Used directly, it
    // plays a stranger.
    void Send(const Packet& packet) const {
        ::sendto(descriptor, packet.data(), packet.size(), 0, reinterpret_cast<const sockaddr*>(&client),
                 sizeof(client));
    }

private:
    int descriptor;
    int port = 0;
    sockaddr_in client{};
    std::array<std::uint8_t, 8> number{};
};

// Builds an answer of 48 bytes: version 4 in server mode, from a server of stratum 2. The time is
// four bytes of seconds since 1900 and four of a fraction, highest byte first; bytes left out are
// zero.
Packet TimePacket(std::initializer_list<std::uint8_t> time) {
    Packet packet(48);
    packet[0] = 0x24;
    packet[1] = 2;
    std::ranges::copy(time, packet.begin() + 40);
    return packet;
}

TEST(NtpClockTest, OnlyAWholeAnswerIsATime) {
    // 0xE93C7F00 is 3,913,056,000 seconds, which is the start of 2024 counted from 1900. The
    // fraction 0x40000000 is a quarter of 2^32, hence 250 ms.
    const Packet newYear = TimePacket({0xE9, 0x3C, 0x7F, 0, 0x40, 0, 0, 0});
    const DateTime start2024 = DateTime::FromDate(2024, 1, 1);
    EXPECT_EQ(NtpClock::ReadAnswer(newYear), start2024 + 250ms);
    // The largest fraction is cut to 999 ms, not rounded up into the next second.
    EXPECT_EQ(NtpClock::ReadAnswer(TimePacket({0xE9, 0x3C, 0x7F, 0, 0xFF, 0xFF, 0xFF, 0xFF})),
              start2024 + 999ms);
    // The count begins anew on 7 February 2036.
    EXPECT_EQ(NtpClock::ReadAnswer(TimePacket({0, 0, 0, 1})),
              DateTime::FromDate(2036, 2, 7, 6h + 28min + 17s));

    const auto changed = [&](std::size_t at, std::uint8_t value) {
        Packet packet = newYear;
        packet[at] = value;
        return packet;
    };
    // Besides the cases named below, an empty packet, one that is a byte short and one whose time
    // is all zeros are refused.
    const Packet refused[]{{},
                           Packet(newYear.begin(), newYear.end() - 1),
                           changed(0, 0x23),  // our own question back
                           changed(1, 0),     // a server that wants to be left alone
                           changed(1, 16),    // one that doesn't know the time itself
                           TimePacket({})};
    for (const Packet& packet : refused) EXPECT_EQ(NtpClock::ReadAnswer(packet), std::nullopt);
}

// Whoever guesses where the question came from can send packets as if they were the server.
TEST(NtpClockTest, OnlyWhoeverWasAskedAnswers) {
    const Engine::Runtime runtime{{Engine::Clock::Source::Hand, {}}};
    UdpServer server;
    NtpClock clock({server.Address()});
    clock.Sync();
    while (server.Question().empty()) ASSERT_EQ(clock.GetServerTime(), std::nullopt);
    // A well-formed time, but without the number from the question. The hundred looks that follow
    // give it a chance to be taken by mistake.
    server.Send(TimePacket({0, 0, 0, 1}));
    for (int i = 0; i < 100; ++i) ASSERT_EQ(clock.GetServerTime(), std::nullopt);
    // The stranger's packet must not have ended the wait: the real answer still counts.
    server.Answer(TimePacket({0xE9, 0x3C, 0x7F, 0}));
    std::optional<DateTime> time;
    while (!time) time = clock.GetServerTime();
    EXPECT_EQ(time, DateTime::FromDate(2024, 1, 1));
}

class SafeDateTimeTest : public testing::Test {
protected:
    SafeDateTimeTest() {
        Journal::Instance().Reset();
        Journal::Instance().SetEcho(false);
        Start();
    }

    void Start() {
        runtime.reset();
        runtime.emplace(Engine::RuntimeOptions{Engine::Clock::Source::Hand, {}, folder.path});
        // Nothing can be fetched from this web address, which leaves the two UDP servers as the
        // only sources.
        SafeDateTime::Instance().SetServers({{first.Address(), second.Address()}, "file:///nowhere"});
    }
    Packet NextQuestion(UdpServer& server) {
        while (true) {
            runtime->RunFrame();
            const Packet question = server.Question();
            if (!question.empty()) return question;
        }
    }
    // The server's clock is an hour ahead of the device's.
    void AnswerAnHourAhead(const UdpServer& server) {
        // Only whole seconds are sent, so up to a second is lost. That is why the tests allow a
        // difference of 1.1.
        const auto seconds = (runtime->clock.UtcNow() + 1h - DateTime::FromDate(1900, 1, 1)) / 1s;
        const auto part = [seconds](int shift) { return static_cast<std::uint8_t>(seconds >> shift); };
        server.Answer(TimePacket({part(24), part(16), part(8), part(0)}));
        while (!SafeDateTime::Instance().Validated()) runtime->RunFrame();
    }
    // Time passes while the app is paused, and the clock is turned before it resumes, so the app
    // finds both changes at once on its return.
    void PutAway(std::chrono::nanoseconds duration, Engine::TimeSpan turnsClockBy = {}) {
        runtime->app.SetPaused(true);
        runtime->clock.Sleep(duration);
        runtime->clock.SetUtcNow(runtime->clock.UtcNow() + turnsClockBy);
        runtime->app.SetPaused(false);
    }
    double Ahead() const { return (SafeDateTime::UtcNow() - runtime->clock.UtcNow()) / 1ms * 0.001; }

    // The folder and the servers are declared before the runtime, so they are still there while it
    // is being destroyed.
    TestFolder folder;
    UdpServer first, second;
    std::optional<Engine::Runtime> runtime;
};

TEST_F(SafeDateTimeTest, AServersTimeHoldsUntilTheClockIsTurned) {
    const DateTime begin = SafeDateTime::UtcNow();
    EXPECT_EQ(begin, runtime->clock.UtcNow());
    // Apart from its first byte and the random number, the question is all zeros.
    Packet question(48);
    question[0] = 0x23;
    Packet heard = NextQuestion(second);
    std::fill(heard.begin() + 40, heard.end(), 0);  // a random number
    EXPECT_EQ(heard, question);
    EXPECT_EQ(SafeDateTime::UtcNow(), begin);
    AnswerAnHourAhead(second);
    EXPECT_NEAR(Ahead(), 3600, 1.1);
    PutAway(8h);
    EXPECT_NEAR(Ahead(), 3600, 1.1);
    // A turn of 9.9 seconds is let pass. The distance to the device's clock is kept, so the safe
    // time moves along with it.
    PutAway(1min, 9900ms);
    EXPECT_NEAR(Ahead(), 3600, 1.1);

    const DateTime last = SafeDateTime::UtcNow();
    PutAway(1min, 24h);
    // After a turn of a day the time stands still at the last good value, even while the app runs
    // on, until a server answers again.
    EXPECT_EQ(SafeDateTime::UtcNow(), last);
    runtime->RunFor(60);
    EXPECT_EQ(SafeDateTime::UtcNow(), last);
    PutAway(1min);
    NextQuestion(first);
    AnswerAnHourAhead(first);
    EXPECT_NEAR(Ahead(), 3600, 1.1);
}

TEST_F(SafeDateTimeTest, WhoWantsToHearsWhetherTheTimeIsTrusted) {
    // Every event adds one character, so the string shows the order too: the clock reports its
    // success before the time becomes valid.
    std::string told;
    SafeDateTime::Instance().OnValidationChanged.Subscribe([&](bool is) { told += is ? '+' : '-'; });
    SafeDateTime::Instance().Clocks().front()->OnFinishSync.Subscribe(
        [&](const ClockSyncData& sync) { told += sync.success ? 's' : 'f'; });
    NextQuestion(second);
    AnswerAnHourAhead(second);
    EXPECT_EQ(told, "s+");
    PutAway(1min, 24h);
    EXPECT_EQ(told, "s+-");
    PutAway(1min);
    NextQuestion(first);
    AnswerAnHourAhead(first);
    // The time is valid again by now, and a restart alone would keep it so. Only emptying the
    // cache makes the next run begin without it.
    SafeDateTime::InvalidateCache();
    Start();
    EXPECT_FALSE(SafeDateTime::Instance().Validated());
}

TEST_F(SafeDateTimeTest, TheNextRunKnowsItFromTheStart) {
    NextQuestion(second);
    AnswerAnHourAhead(second);
    runtime->RunFor(601);
    const DateTime later = SafeDateTime::UtcNow();
    Start();
    EXPECT_TRUE(SafeDateTime::Instance().Validated());
    EXPECT_NEAR(Ahead(), 3600, 1.1);

    // The device was started anew, or its clock was turned: nobody knows.
    runtime->clock.SetUtcNow(runtime->clock.UtcNow() - 10s);
    runtime->RunFrame();
    EXPECT_FALSE(SafeDateTime::Instance().Validated());
    // Once the trust is gone, the time must not run ahead of what was shown before the restart.
    EXPECT_LE(SafeDateTime::UtcNow(), later);

    // Nor is anything in the store to be believed blindly.
    runtime->preferences.Set("SafeDateTime_ServerOffset", "soon");
    runtime->preferences.Set("SafeDateTime_LatestValidTime", "yesterday");
    runtime->preferences.Set("SafeDateTimeBoot", "13/13/2026 25:00:00");
    runtime->RunFrame();
    Start();
    EXPECT_FALSE(SafeDateTime::Instance().Validated());
    EXPECT_EQ(SafeDateTime::UtcNow(), runtime->clock.UtcNow());
}

TEST_F(SafeDateTimeTest, WhoHearsThatAServerFailsMayAskOthers) {
    // Two ways to fail: a name that can't be resolved, and a port where nobody is expected to
    // listen.
    for (const char* failing : {"no such host", "127.0.0.1:1"}) {
        Start();
        SafeDateTime& time = SafeDateTime::Instance();
        time.SetServers({{failing}, "file:///nowhere"});
        // The servers are replaced from within an event of one of the clocks being replaced. The
        // new server must still be asked afterwards.
        time.Clocks().front()->OnFinishSync.Subscribe([&](const ClockSyncData&) {
            time.SetServers({{first.Address()}, "file:///nowhere"});
        });
        NextQuestion(first);
    }
}

TEST_F(SafeDateTimeTest, WhereTheServersAreSilentAWebAddressHelps) {
    // Unix seconds for the start of 2024; the line break at the end must not disturb the reading.
    std::string body = "1704067200\n";
    TestServer server([&](TestServer::Peer& peer, const std::string&) {
        peer.Write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
                   "\r\n\r\n" + body);
    });
    runtime->web.TrustAuthority(server.Certificate());
    // Somebody wanted to know the time before the servers were found.
    SafeDateTime::Instance().SetServers({{}, "https://127.0.0.1:1/"});
    runtime->RunFrame();
    SafeDateTime::Instance().SetServers({{"no such host"}, server.Address() + "/"});
    while (!SafeDateTime::Instance().Validated()) runtime->RunFrame();
    EXPECT_LT(SafeDateTime::UtcNow() - DateTime::FromDate(2024, 1, 1), 1min);

    Start();
    runtime->web.TrustAuthority(server.Certificate());
    // The first half left a valid time in the player's folder. Turning the clock keeps the new run
    // from relying on it, so only the web address could make the time valid, and "abc" is no
    // number.
    runtime->clock.SetUtcNow(DateTime::FromDate(2030, 1, 1));
    body = "abc";
    SafeDateTime::Instance().SetServers({{"no such host"}, server.Address() + "/"});
    int warnings = 0;
    while (warnings < 2) {
        runtime->RunFrame();
        warnings += static_cast<int>(Journal::Instance().TakeNew().size());
    }
    EXPECT_FALSE(SafeDateTime::Instance().Validated());
}

}  // namespace
}  // namespace Vuderaz::Services
