#include <gtest/gtest.h>
#include <sys/resource.h>

#include <algorithm>
#include <array>
#include <boost/asio/connect.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/write.hpp>
#include <deque>
#include <nlohmann/json.hpp>
#include <thread>

#include "backend/Backend.h"
#include "protocol/Messages.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/configuration.pb.h"
#include "protocol/connection/Frame.h"
#include "protocol/error.pb.h"
#include "tests/support/TestFolder.h"

namespace Backend {
namespace {

namespace asio = boost::asio;
using Brannock::Frame;
using Brannock::FrameKind;

// All servers, as a game finds them.
class RunningBackend {
public:
    RunningBackend() : address(backend.Address()) {
        Database database(folder.path / "backend.sqlite");
        std::vector<std::string> players{"ann", "ben"};
        for (int i = 0; i < 100; ++i) players.push_back("p" + std::to_string(i));
        for (const std::string& id : players)
            database.Run("INSERT INTO accounts VALUES ('t', ?, ?, '', '', '')", {id, DigestOf("token")});
    }
    ~RunningBackend() {
        ::kill(::getpid(), SIGTERM);
        running.join();
    }
    std::uint16_t Port() const {
        const std::string place = address["game"].get<std::string>();
        return static_cast<std::uint16_t>(std::stoi(place.substr(place.find(':') + 1)));
    }

private:
    TestFolder folder;
    Engine::Clock clock;
    Backend backend{{.folder = folder.path, .content = {LOOPRIDE_SOURCE "/content"}}};
    Engine::Json address;
    std::thread running{[this] {
        const Engine::Clock own;
        backend.Run(false);
    }};
};

// A game that says whatever the test wants.
class Peer {
public:
    explicit Peer(const RunningBackend& backend) {
        stream.next_layer().connect({asio::ip::address_v4::loopback(), backend.Port()});
        stream.handshake(asio::ssl::stream_base::client);
    }

    void Say(std::string_view bytes) {
        boost::system::error_code hasGone;
        asio::write(stream, asio::buffer(bytes), hasGone);
    }
    void Say(const Frame& frame) { Say(std::string_view(Brannock::ToBytes(frame))); }
    // None when the server has hung up.
    std::optional<Frame> Hear() {
        while (true) {
            const auto frame = reader.Next();
            if (!frame) return {};
            if (*frame) return **frame;
            std::array<char, 4096> bytes;
            boost::system::error_code hasGone;
            const std::size_t size = stream.read_some(asio::buffer(bytes), hasGone);
            if (hasGone) return {};
            longestPiece = std::max(longestPiece, size);
            reader.Add({bytes.data(), size});
        }
    }
    FrameKind Greet(const std::string& id, const std::string& token = "token") {
        Say({FrameKind::Handshake, 0, "",
             Engine::Json{{"tenantID", "t"}, {"accountID", id}, {"securityToken", token}, {"fiu", id}}
                 .dump()});
        return Hear().value_or(Frame()).kind;
    }
    void SignIn(const std::string& id) {
        ASSERT_EQ(Greet(id), FrameKind::Welcome);
        SayWhoPlays(id);
        ASSERT_EQ(Hear().value_or(Frame()).kind, FrameKind::Answer);
    }
    void SayWhoPlays(const std::string& id) {
        protos::AuthenticateArgs arguments;
        arguments.set_id(id);
        arguments.set_security_token("token");
        arguments.set_additional_args(R"({"TenantID":"t"})");
        Say({FrameKind::Request, 1, "metagame.authenticationHandler.authenticate",
             Protocol::Encode(arguments)});
    }
    bool Plays() {
        Say({FrameKind::Heartbeat, 7});
        return Hear() == Frame{FrameKind::Heartbeat, 7};
    }

    // Of what was heard: nothing of one can be read before all of it is there.
    std::size_t longestPiece = 0;

private:
    asio::io_context io;
    asio::ssl::context context{asio::ssl::context::tls_client};
    asio::ssl::stream<asio::ip::tcp::socket> stream{io, context};
    Brannock::FrameReader reader{Brannock::longestFromServer};
};

TEST(GameLineTest, WhoMakesNoSenseIsSentAwayAndOthersPlayOn) {
    const RunningBackend backend;
    Peer ann(backend);
    ann.SignIn("ann");

    Peer thief(backend);
    EXPECT_EQ(thief.Greet("ann", "guess"), FrameKind::Refusal);
    EXPECT_FALSE(thief.Hear());
    const std::string tooLong{0, 1, 0, 0},
        request = Brannock::ToBytes({FrameKind::Request, 1, "metagame.startup.start"});
    for (const std::string& nonsense : {tooLong, request, std::string("GET / HTTP/1.1\r\n\r\n")}) {
        Peer stranger(backend);
        stranger.Say(nonsense);
        const std::optional<Frame> heard = stranger.Hear();
        EXPECT_TRUE(!heard || heard->kind == FrameKind::Refusal);
        EXPECT_FALSE(stranger.Hear());
    }

    // What nobody needs back would only fill the memory.
    ann.Say({FrameKind::Heartbeat, 7, "", std::string(1'000, 'x')});
    EXPECT_EQ(ann.Hear(), (Frame{FrameKind::Heartbeat, 7}));
}

// Answers come in the order of the questions, however many there are at once. Who never reads them waits
// alone.
TEST(GameLineTest, WhoAsksTooMuchKeepsNobodyElseWaiting) {
    const RunningBackend backend;
    Peer ann(backend), ben(backend);
    ann.SignIn("ann");
    ben.SignIn("ben");
    constexpr std::uint32_t many = 2'000;
    std::string questions;
    for (std::uint32_t i = 0; i < many; ++i)
        questions += Brannock::ToBytes({FrameKind::Request, i, "metagame.friends.get"});
    std::thread hurry([&] { ann.Say(questions); });
    ben.Say({FrameKind::Request, 5, "metagame.startup.start"});
    EXPECT_EQ(ben.Hear().value_or(Frame()).id, 5U);
    for (std::uint32_t i = 0; i < many; ++i) ASSERT_EQ(ann.Hear().value_or(Frame()).id, i);
    hurry.join();
}

TEST(GameLineTest, ALongAnswerIsNoSilenceOnASlowLine) {
    const RunningBackend backend;
    Peer ann(backend);
    ann.SignIn("ann");
    protos::ConfigurationListRequest all;
    for (int i = 0; i < 5; ++i) all.add_config_names("league/LeagueInfo");
    ann.Say({FrameKind::Request, 5, "metagame.configuration.getConfigs", Protocol::Encode(all)});
    EXPECT_GT(ann.Hear().value_or(Frame()).body.size(), 3'000U);
    EXPECT_LT(ann.longestPiece, 1'500U);
}

TEST(GameLineTest, WhoPlaysStaysWhoeverElseComes) {
    // For games this leaves 100.
    rlimit usual{};
    ::getrlimit(RLIMIT_NOFILE, &usual);
    const rlimit few{600, usual.rlim_max};
    ASSERT_EQ(::setrlimit(RLIMIT_NOFILE, &few), 0);
    const RunningBackend backend;
    ::setrlimit(RLIMIT_NOFILE, &usual);

    std::deque<Peer> crowd;
    crowd.emplace_back(backend).SignIn("ben");
    // On a busy machine it takes long until all are there, and whoever is silent meanwhile counts as gone.
    for (int i = 1; i < 100; ++i) {
        crowd.emplace_back(backend).SignIn("p" + std::to_string(i));
        if (i % 10 == 9) EXPECT_TRUE(std::ranges::all_of(crowd, &Peer::Plays));
    }
    Peer ann(backend);
    ASSERT_EQ(ann.Greet("ann"), FrameKind::Welcome);
    ann.SayWhoPlays("ann");
    while (ann.Hear()) continue;
    EXPECT_TRUE(std::ranges::all_of(crowd, &Peer::Plays));

    // The server doesn't know yet that his line has broken.
    Peer benAgain(backend);
    benAgain.SignIn("ben");
    EXPECT_TRUE(benAgain.Plays());
}

TEST(GameLineTest, AnotherDeviceTakesThePlayerOver) {
    const RunningBackend backend;
    Peer phone(backend), tablet(backend);
    phone.SignIn("ann");
    ASSERT_EQ(tablet.Greet("ann"), FrameKind::Welcome);
    tablet.SayWhoPlays("ann");
    EXPECT_EQ(phone.Hear().value_or(Frame()).kind, FrameKind::Kick);
    EXPECT_FALSE(phone.Hear()) << "and it hangs up";
    EXPECT_EQ(tablet.Hear().value_or(Frame()).kind, FrameKind::Answer);
}

}  // namespace
}  // namespace Backend
