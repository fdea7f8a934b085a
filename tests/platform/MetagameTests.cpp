/*
 * Drives the game's server connection against a MockGameServer and checks how plain requests,
 * queued requests, pushes and connection events end. The fixture holds a runtime, a server and
 * that server's connection, and writes the connection's events into `told`. A request may reach
 * the mock inside the call that sends it, but its outcome is told from a later frame, so the
 * RunFrame and RunFor calls are part of what is tested. Queued requests also need ResumeRequests
 * after connecting. Tests of a restart build a second MockGameServer beside the first, and its
 * queue has to find what the first one left.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "platform/metagame/BrannockLog.h"
#include "protocol/client_notification.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/Match3Routes.h"
#include "protocol/routes/RaidHooks.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/state.pb.h"
#include "tests/support/MockGameServer.h"

namespace Vuderaz::Platform {
namespace {

using google::protobuf::Empty;
using std::string;
using std::vector;
using namespace Rivoze::Server::Routes;

// An error of another type gives an empty string, so a test that expects a code fails in its
// comparison instead of reading through a null pointer.
string CodeOf(const Engine::Exception& exception) {
    const auto* error = Engine::ErrorAs<MetagameServerError>(exception);
    return error ? error->Code() : "";
}

// Subscribes in its constructor, before a test can connect, so `told` holds the events from the
// very first one and tests can compare the whole list.
class MetagameTest : public testing::Test {
protected:
    MetagameTest() {
        Engine::Journal::Instance().SetEcho(false);
        connection.OnConnected.Subscribe([this] { told.push_back("connected"); });
        connection.OnFailedToConnect.Subscribe([this](const Engine::Exception& reason) {
            told.push_back("failed: " + Engine::ErrorAs<MetagameConnectionError>(reason)->Code());
        });
        connection.OnKicked.Subscribe([this] { told.push_back("kicked"); });
        // The reason tells the two kinds of ending apart: a dropped line brings one and is noted
        // as "lost", while leaving on purpose or being kicked brings none and is noted as "left".
        connection.OnDisconnected.Subscribe(
            [this](const Engine::Exception& reason) { told.push_back(reason ? "lost" : "left"); });
    }

    // One frame is enough for the mock's handshake. ASSERT_TRUE leaves just this helper when it
    // fails, and the calling test goes on.
    void Connect() {
        connection.Connect();
        runtime.RunFrame();
        ASSERT_TRUE(connection.IsConnected());
    }
    auto Start() { return connection.Request(Match3Routes::Start, {}); }
    // The note is what WhenRefused hands out when nobody holds the task any more, so it has to
    // name the item. Callers may drop the returned task: the request stays in the queue without
    // it.
    auto Build(int item) {
        protos::UpgradeSectionRequest request;
        request.set_building_index(item);
        return connection.QueueRequest(StateRoutes::UpgradeSectionItem, request,
                                       {.note = "item " + std::to_string(item)});
    }

    // Members are built in this order and destroyed in reverse, so the runtime exists before the
    // server and outlives it. `connection` refers into `server` and has to stay below it.
    Engine::Runtime runtime{{Engine::Clock::Source::Hand}};
    MockGameServer server;
    MetagameConnection& connection = server.connection;
    vector<string> told;
};

TEST_F(MetagameTest, EveryRequestEndsOnceWhateverBecomesOfTheConnection) {
    // Nothing is connected yet, so this request can't be sent. It still has to end with an error,
    // and from the next frame, so that callers meet a single order of events whether or not there
    // is a line.
    const auto early = Start();
    EXPECT_FALSE(early.IsDone()) << "never inside the call";
    runtime.RunFrame();
    EXPECT_EQ(CodeOf(early.Get().error()), "NUR-LIB-INT");

    server.MockRoute(Match3Routes::Start, [](const auto&) { return Empty(); });
    Connect();
    const auto answered = Start();
    runtime.RunFrame();
    EXPECT_TRUE(answered.Get());

    // From here on the mock takes requests without answering, though it still accepts handshakes.
    // So just the end of the connection can complete the requests below.
    server.isSilent = true;
    const std::function<void()> ends[]{[&] { server.HangUp(); }, [&] { server.Kick(); },
                                       [&] { connection.Disconnect(); }};
    for (const auto& end : ends) {
        const auto lost = Start();
        // Checks the order: whoever hears of the disconnection finds the pending request ended
        // already. The task is captured by value because this subscription stays for the later
        // rounds, when `lost` of this round is gone.
        connection.OnDisconnected.Subscribe([=](const auto&) { EXPECT_TRUE(lost.IsDone()); });
        end();
        // Ending the connection completes nothing inside the call. The request still waits here
        // and gets its PC_RC_RESET in the frames that follow.
        EXPECT_FALSE(lost.IsDone());
        runtime.RunFrame();
        runtime.RunFrame();
        EXPECT_EQ(CodeOf(lost.Get().error()), "PC_RC_RESET");
        EXPECT_FALSE(connection.IsConnected());
        Connect();
    }
    // Traced: the first Connect gives "connected", HangUp gives "lost", Kick gives "kicked" and
    // then "left", Disconnect gives "left", and each round closes with another "connected". The
    // request that failed before the first connection adds nothing.
    EXPECT_EQ(told, (vector<string>{"connected", "lost", "connected", "kicked", "left", "connected", "left",
                                    "connected"}));
}

TEST_F(MetagameTest, TheLineTellsDevelopersAsMuchAsTheyWant) {
    // TakeNew hands over the entries since the last call, so counting also uses them up. Two
    // counts in a row never see the same entry.
    const auto heard = [](const string& beginning) {
        const auto entries = Engine::Journal::Instance().TakeNew();
        return std::ranges::count_if(entries,
                                     [&](const auto& entry) { return entry.text.starts_with(beginning); });
    };
    // Drops what was written before this point, or entries of earlier tests would be counted
    // below.
    heard("");
    Connect();
    EXPECT_EQ(heard("["), 0);
    Brannock::SetLogLevel(Brannock::BrannockLogLevel::Info);
    // The fallback of -1 would show if the level had not been stored.
    EXPECT_EQ(runtime.preferences.Get("brannock_log_level", -1), 1) << "the next run knows it";
    connection.Disconnect();
    runtime.RunFrame();
    Connect();
    // Covers what has happened since the last count: setting the level, leaving, and connecting
    // again.
    EXPECT_EQ(heard("[INFO]"), 2);
    Brannock::SetLogLevel(Brannock::BrannockLogLevel::Debug);
    // No frame runs between this call and the count, so the entry has to be written while the
    // request is being made.
    Start();
    EXPECT_EQ(heard("[DEBUG] The game server's client says"), 1);
}

// Both servers write into `built`, the first one the plain item and the restarted one ten times
// the item, so the list also tells which of them carried a request out.
TEST_F(MetagameTest, QueuedRequestsGetThereOneByOneOverLossesAndTheEndOfTheGame) {
    vector<int> built;
    server.MockRoute(StateRoutes::UpgradeSectionItem, [&](const protos::UpgradeSectionRequest& request) {
        built.push_back(request.building_index());
        if (request.building_index() == 2) throw MockGameServer::Refusal{"NUR-400", "no"};
        return protos::UpgradeSectionResponse();
    });
    // Queued before there is a connection. They wait in this order until ResumeRequests is called.
    const auto first = Build(1), second = Build(2), third = Build(3);
    Connect();
    // Connecting alone sends nothing from the queue. It takes ResumeRequests, which the game may
    // call once the server is ready for the player.
    EXPECT_EQ(built, vector<int>()) << "the server doesn't know the player yet";
    server.isSilent = true;
    connection.queued.ResumeRequests();
    // Three requests are queued, but the second has to wait for the answer to the first. The
    // silent mock counts the request without running its route, so `built` stays empty.
    EXPECT_EQ(server.asked.size(), 1) << "one after the other";
    server.HangUp();
    runtime.RunFrame();
    // Unlike a plain request, a queued one doesn't end with its connection. It is still pending
    // and will be sent again.
    EXPECT_FALSE(first.IsDone());

    // As if it was killed here.
    MockGameServer restarted;
    // Refuses item 2 before writing it down, so `built` holds just what was carried out.
    restarted.MockRoute(StateRoutes::UpgradeSectionItem, [&](const protos::UpgradeSectionRequest& request) {
        if (request.building_index() == 2) throw MockGameServer::Refusal{"NUR-400", "no"};
        built.push_back(10 * request.building_index());
        return protos::UpgradeSectionResponse();
    });
    int heard = 0;
    // The tasks from Build belong to the first connection, so the restarted one has nobody waiting
    // for these answers. Handlers registered by route get them instead, and should be registered
    // before the queue is resumed.
    restarted.connection.queued.WhenAnswered(StateRoutes::UpgradeSectionItem,
                                             [&](const protos::UpgradeSectionResponse&) { ++heard; });
    vector<string> refused;
    restarted.connection.queued.WhenRefused(StateRoutes::UpgradeSectionItem,
                                            [&](const string& note) { refused.push_back(note); });
    // True before connecting, so the queue of the earlier run is known without the server's help.
    EXPECT_TRUE(restarted.connection.queued.IsQueued(StateRoutes::UpgradeSectionItem));
    restarted.connection.Connect();
    runtime.RunFrame();
    const auto draining = restarted.connection.queued.ResumeRequests();
    for (int i = 0; i < 4; ++i) runtime.RunFrame();
    EXPECT_TRUE(draining.IsDone());
    // Traced: item 1 is answered and gives 10, item 2 is refused and leaves its note, item 3 is
    // answered and gives 30. A refusal with NUR-400 removes the request and lets the next one
    // leave. The two answers are what `heard` counts.
    EXPECT_EQ(built, (vector<int>{10, 30}));
    EXPECT_EQ(refused, vector<string>{"item 2"});
    EXPECT_EQ(heard, 2) << "nobody waits for them any more, but what they bring isn't lost";
    EXPECT_FALSE(restarted.connection.queued.IsQueued(StateRoutes::UpgradeSectionItem));
}

// Follows NUR-500 refusals, whose message decides what happens. The maintenance message holds the
// queue at once until it is resumed. Another message is taken for an accident: the request is
// tried again for a while, then once more after the next connection, and fails for good if that
// doesn't help either.
TEST_F(MetagameTest, QueuedRequestsWaitUntilTheServerTakesAny) {
    string reason = "error: servers under maintenance";
    int built = 0, held = 0;
    // Reads `reason` at the time of each request, so the test switches the server between failing
    // and answering by changing the string. An empty one means it answers.
    server.MockRoute(StateRoutes::UpgradeSectionItem, [&](const auto&) {
        if (!reason.empty()) throw MockGameServer::Refusal{"NUR-500", reason};
        ++built;
        return protos::UpgradeSectionResponse();
    });
    connection.queued.OnRequestsHeld.Subscribe([&](const auto&) { ++held; });
    Connect();
    const auto building = Build(1);
    const auto draining = connection.queued.ResumeRequests();
    runtime.RunFrame();
    // Draining ends although the request is still queued, because the queue is now held.
    // OnRequestsHeld tells of it once.
    EXPECT_TRUE(draining.IsDone());
    EXPECT_FALSE(building.IsDone());
    EXPECT_EQ(held, 1);
    reason.clear();
    // The connection has lasted, so resuming is enough to send the held request again.
    connection.queued.ResumeRequests();
    runtime.RunFrame();
    EXPECT_TRUE(building.IsDone() && building.Get());
    EXPECT_EQ(built, 1);

    // An accident may last for a moment.
    reason = "disk full";
    const auto delayed = Build(2);
    // The first attempt fails. The server recovers after 0.3 seconds, and the request has to
    // succeed within the next 0.5 without another ResumeRequests, so a retry has to fall into that
    // span.
    runtime.RunFor(0.3);
    reason.clear();
    runtime.RunFor(0.5);
    EXPECT_TRUE(delayed.IsDone() && delayed.Get());

    // Or until the next connection.
    const auto connectAgain = [&] {
        // The connection has to be gone by now: when retries don't help, the queue gives up the
        // line but keeps the request. After connecting, the queue has to be resumed again.
        EXPECT_FALSE(connection.IsConnected());
        Connect();
        connection.queued.ResumeRequests();
    };
    reason = "disk full";
    const auto waiting = Build(3);
    // Long enough for the retries to run out and the connection to close, which `connectAgain`
    // checks.
    runtime.RunFor(4);
    EXPECT_FALSE(waiting.IsDone());
    reason.clear();
    connectAgain();
    runtime.RunFrame();
    EXPECT_TRUE(waiting.IsDone() && waiting.Get());

    // One at which the server always fails keeps no others from getting there.
    reason = "disk full";
    // Takes the same way as item 3, but the server still fails after the next connection. One
    // frame after resuming, the request ends with its error instead of starting another round of
    // retries, so it can't block those behind it.
    const auto failing = Build(4);
    runtime.RunFor(4);
    EXPECT_FALSE(failing.IsDone());
    connectAgain();
    runtime.RunFrame();
    ASSERT_TRUE(failing.IsDone());
    EXPECT_FALSE(failing.Get());

    // What comes later knows nothing of that.
    const auto later = Build(5);
    // Item 5 gets its own round of retries and outlasts them, though item 4 was given up just
    // before. Were the count of failures kept for the whole queue, item 5 would already be done
    // here.
    runtime.RunFor(4);
    EXPECT_FALSE(later.IsDone());
    reason.clear();
    connectAgain();
    runtime.RunFrame();
    EXPECT_TRUE(later.IsDone() && later.Get());
}

// The request comes from an earlier run and also fails once before it is answered. Its answer has
// to reach the route's handler with its content, and once: told twice, the coins would add up to
// 1000.
TEST_F(MetagameTest, WhatAnEarlierRunHasAskedForArrivesWholeAlsoAfterAnAccident) {
    Build(1);
    // As if the game was killed here.
    MockGameServer restarted;
    int accidents = 1;
    restarted.MockRoute(StateRoutes::UpgradeSectionItem, [&](const auto&) {
        // With `accidents` at 1, the first request finds 1 > 0 and is refused, the second finds 0
        // > 0 false and is answered.
        if (accidents-- > 0) throw MockGameServer::Refusal{"NUR-500", "disk full"};
        protos::UpgradeSectionResponse answer;
        answer.set_coins(500);
        return answer;
    });
    std::int64_t coins = 0;
    restarted.connection.queued.WhenAnswered(
        StateRoutes::UpgradeSectionItem,
        [&](const protos::UpgradeSectionResponse& answer) { coins += answer.coins(); });
    restarted.connection.Connect();
    runtime.RunFrame();
    restarted.connection.queued.ResumeRequests();
    runtime.RunFor(1);
    EXPECT_EQ(coins, 500);
}

// The queue belongs to the player in `server.player`, and a change of accountId can come while a
// request is on its way. The late answer must not be taken for an answer to the request that is
// now first in the next player's queue.
TEST_F(MetagameTest, AnAnswerThatComesAfterItsPlayerHasGoneEndsNoOthersRequest) {
    vector<int> built;
    server.MockRoute(StateRoutes::UpgradeSectionItem, [&](const protos::UpgradeSectionRequest& request) {
        built.push_back(request.building_index());
        return protos::UpgradeSectionResponse();
    });
    Connect();
    connection.queued.ResumeRequests();
    // The queue has been resumed, so this leaves at once and is still unanswered when the player
    // changes.
    Build(1);
    server.player.accountId = "ben";
    EXPECT_FALSE(connection.queued.IsQueued(StateRoutes::UpgradeSectionItem));
    runtime.RunFrame();
    connection.queued.ResumeRequests();
    Build(2);
    // Request 2 is on its way when eve takes over, so its answer arrives while request 3 is the
    // first in her queue.
    server.player.accountId = "eve";
    const auto own = Build(3);
    for (int i = 0; i < 3; ++i) runtime.RunFrame();
    EXPECT_TRUE(own.IsDone() && own.Get());
    // The 3 shows that the last request was really sent. Had the answer to 2 ended it, the server
    // might not have seen it.
    EXPECT_EQ(built, (vector<int>{1, 2, 3}));
}

TEST_F(MetagameTest, WhoWaitedForAPlayerWhoHasGoneMayAskOnTheirWayOut) {
    // A coroutine that asks the queue something while it is being left, which happens when its
    // request is ended because the player has gone.
    const auto wait = [](MetagameConnection& connection, auto asking) -> Engine::Task<> {
        // Serves as a scope guard: a shared_ptr runs its custom deleter even when it holds null,
        // which a unique_ptr would not do. So the check runs however the coroutine is left, also
        // by an exception from the co_await.
        const std::shared_ptr<void> leaving(nullptr, [&](std::nullptr_t) {
            EXPECT_FALSE(connection.queued.IsQueued(StateRoutes::UpgradeSectionItem));
        });
        (void)co_await asking;
    };
    // Several waiters, so that others are still to be ended when the first one asks. The queue has
    // to look empty to them already.
    for (int i = 0; i < 3; ++i) wait(connection, Build(i));
    server.player.accountId = "ben";
    // No frame has run since the change of player, so the queue has to notice it in this very
    // call.
    EXPECT_FALSE(connection.queued.IsQueued(StateRoutes::UpgradeSectionItem));
}

TEST_F(MetagameTest, ARequestThatNobodyCanSendOrTakeKeepsNoOtherFromLeaving) {
    int built = 0;
    server.MockRoute(StateRoutes::UpgradeSectionItem, [&](const auto&) {
        ++built;
        return protos::UpgradeSectionResponse();
    });
    // This handler throws at each answer. The queue has to treat the request as answered all the
    // same, or the builds behind it would not leave.
    connection.queued.WhenAnswered(StateRoutes::UpgradeSectionItem,
                                   [](const auto&) { throw std::runtime_error("no room"); });
    Connect();
    // Stands first in the queue and fails here without reaching the server, as its code shows. The
    // three builds behind it must not be held up.
    const auto nowhere = connection.QueueRequest(string(300, 'x'), string("Hello"));
    for (int i = 0; i < 3; ++i) Build(i);
    const auto draining = connection.queued.ResumeRequests();
    for (int i = 0; i < 6; ++i) runtime.RunFrame();
    EXPECT_TRUE(draining.IsDone());
    EXPECT_EQ(CodeOf(nowhere.Get().error()), "NUR-LIB-INT");
    EXPECT_EQ(built, 3);
}

// The connection learns from the server which format to write. The routes check fields rather than
// just being reached, so a message written in the wrong format would show.
TEST_F(MetagameTest, TheServerChoosesWhatMessagesAreWrittenIn) {
    server.MockRoute(Match3Routes::Start, [](const protos::Match3StartRequest& request) {
        if (request.bet() != 2) throw MockGameServer::Refusal{"NUR-400", "no"};
        return Empty();
    });
    int built = 0;
    server.MockRoute(StateRoutes::UpgradeSectionItem, [&](const protos::UpgradeSectionRequest& request) {
        built = request.building_index();
        return protos::UpgradeSectionResponse();
    });
    // Queued before the format is known, so the queue can't settle on one when it stores the
    // request. Item 3 has to arrive readable as JSON.
    Build(3);  // before anybody knows
    server.format = Protocol::Format::Json;
    Connect();
    protos::Match3StartRequest request;
    request.set_bet(2);
    int raids = 0;
    connection.Subscribe(RaidHooks::RaidNotify, [&](const auto& raid) { raids += raid.stolen(); });
    protos::PlayerRaidedNotification raid;
    raid.set_stolen(5);
    server.Send(RaidHooks::RaidNotify, raid);
    // `right` carries the bet of 2 that the route insists on, while Start sends a message with no
    // bet set and is refused. So the content is proved to arrive, not just the route.
    const auto right = connection.Request(Match3Routes::Start, request), wrong = Start();
    connection.queued.ResumeRequests();
    runtime.RunFrame();
    EXPECT_TRUE(right.Get());
    EXPECT_EQ(CodeOf(wrong.Get().error()), "NUR-400");
    EXPECT_EQ(built, 3);
    EXPECT_EQ(raids, 5);
}

// A plain struct outside the protobuf schema. Fields lists the members to be written as JSON, and
// their names come out in lower case with an underscore before each inner capital: PlayerId
// becomes player_id and IDValue becomes i_d_value.
struct Letter {
    static auto Fields() { return Engine::Members<&Letter::PlayerId, &Letter::IDValue>(); }
    string PlayerId;
    int IDValue = 0;
};

TEST_F(MetagameTest, WhatIsNoPartOfTheSchemaIsSpokenOfPlainly) {
    // Sends back the body as it came, so the answers below show exactly what the client wrote.
    server.MockPlainly("post.send", [](const string& body) { return body; });
    Connect();
    // The four requests mix records and text. A record goes out as JSON and can be read back as a
    // record or as its raw text. A string goes out as it is, without quotes, and asking for a
    // Letter in return fails with an error instead of giving an empty one.
    const auto record = connection.Request<Letter>("post.send", Letter{"ann", 7});
    const auto text = connection.Request<string>("post.send", Letter{"ann", 7});
    const auto echo = connection.Request<string>("post.send", string("Hello"));
    const auto nonsense = connection.Request<Letter>("post.send", string("Hello"));
    int heard = 0;
    connection.Subscribe<Letter>("hooks.post", [&](const Letter& letter) { heard += letter.IDValue; });
    server.SendPlainly("hooks.post", R"({"i_d_value":3})");
    // A notification has no answer to wait for. That it arrived shows in the last entry of
    // `server.asked`.
    connection.Notify(Match3Routes::Start, Empty());
    runtime.RunFrame();
    EXPECT_EQ(record.Get()->PlayerId, "ann");
    EXPECT_EQ(*text.Get(), R"({"player_id":"ann","i_d_value":7})");
    EXPECT_EQ(*echo.Get(), "Hello");
    EXPECT_EQ(CodeOf(nonsense.Get().error()), "NUR-LIB-INT");
    EXPECT_EQ(heard, 3);
    EXPECT_EQ(server.asked.back(), "metagame.match3.start");
}

TEST_F(MetagameTest, AlsoWhatIsNoPartOfTheSchemaCanBeQueuedAndOutlivesTheGame) {
    connection.QueueRequest("post.send", Letter{"ann", 7});

    MockGameServer restarted;
    vector<string> sent;
    // emplace_back returns a reference to the new element, so this line both records the body and
    // echoes it.
    restarted.MockPlainly("post.send", [&](const string& body) { return sent.emplace_back(body); });
    restarted.connection.Connect();
    runtime.RunFrame();
    restarted.connection.queued.ResumeRequests();
    // Queued after ResumeRequests and behind the letter of the earlier run, so "ann" has to arrive
    // before "bob".
    const auto record = restarted.connection.QueueRequest<Letter>("post.send", Letter{"bob", 8});
    const auto text = restarted.connection.QueueRequest("post.send", string("Hello"));
    for (int i = 0; i < 4; ++i) runtime.RunFrame();
    EXPECT_EQ(sent, (vector<string>{R"({"player_id":"ann","i_d_value":7})",
                                    R"({"player_id":"bob","i_d_value":8})", "Hello"}));
    EXPECT_EQ(record.Get()->PlayerId, "bob");
    EXPECT_EQ(*text.Get(), "Hello");
}

TEST_F(MetagameTest, ARefusedHandshakeIsTold) {
    server.refusal = "error: unauthorized";
    const auto connecting = connection.Connect();
    runtime.RunFrame();
    // A refusal is a result without success, not an exception, and `told` shows one failure with
    // neither "connected" nor "lost" around it.
    EXPECT_FALSE(connecting.Get());
    EXPECT_EQ(told, vector<string>{"failed: error: unauthorized"});
}

// Makes both callbacks that the connection depends on throw. The attempt has to end with an error
// in either case, or callers would wait forever.
TEST_F(MetagameTest, ConnectingEndsWhateverGoesWrong) {
    PlatformMetrics metrics(runtime.clock, {});
    // In the first round the handshake's task throws. In the second the handshake is there and the
    // function that opens the line throws instead.
    for (const bool isPlayerKnown : {false, true}) {
        MetagameConnection broken(
            [](const auto&, auto) -> std::unique_ptr<Brannock::Line> { throw std::runtime_error("no line"); },
            {}, server.player,
            [=]() -> Engine::Task<Engine::Result<Brannock::Handshake>> {
                if (!isPlayerKnown) throw std::runtime_error("nobody");
                co_return Brannock::Handshake();
            },
            metrics, {});
        // The second attempt shows that a failed one leaves nothing behind that would keep Connect
        // from starting anew.
        for (int i = 0; i < 2; ++i) {
            const auto connecting = broken.Connect();
            runtime.RunFrame();
            ASSERT_TRUE(connecting.IsDone());
            EXPECT_FALSE(connecting.Get());
        }
    }
}

TEST_F(MetagameTest, PushesReachAllWhoStillListen) {
    Connect();
    string heard;
    const auto listen = [&](char who) {
        return connection.Subscribe(RaidHooks::RaidNotify, [&heard, who](const auto&) { heard += who; });
    };
    const auto push = [&] {
        server.Send(RaidHooks::RaidNotify, {});
        runtime.RunFrame();
    };
    // Dropping the returned Subscription doesn't end it: 'a' goes on listening, as the result
    // shows.
    listen('a');
    const Engine::Subscription second = listen('b');
    push();
    connection.UnsubscribeFromHook(RaidHooks::RaidNotify, second);
    push();
    connection.ClearRouteSubscriptions(RaidHooks::RaidNotify);
    push();
    // The first push reaches both and gives "ab", the second reaches just 'a', and the third
    // nobody, since the whole route was cleared.
    EXPECT_EQ(heard, "aba");
}

// Works on BrannockClient directly, with a hand-made line, so the test decides which frames arrive
// and when.
TEST_F(MetagameTest, AClientCanForgetWhoWaitsAndListens) {
    using namespace Brannock;
    // Answers the handshake from inside Send and ignores other frames, so what comes later comes
    // through `fromServer` alone.
    struct Wire : Line {
        void Send(const Frame& frame) override {
            if (frame.kind == FrameKind::Handshake) server.onFrame({FrameKind::Welcome});
        }
        Listener server;
    };
    Line::Listener fromServer;
    BrannockClient client([&](const Address&, Line::Listener listener) {
        // Copied before the listener is moved into the wire, since both have to reach the client.
        fromServer = listener;
        auto wire = std::make_unique<Wire>();
        wire->server = std::move(listener);
        return wire;
    });
    client.Connect({}, {});
    runtime.RunFrame();
    ASSERT_EQ(client.State(), BrannockClientState::Connected);
    string heard;
    client.OnRoute("rain", [&](const string& message) { heard += message; });
    const auto ask = [&](std::uint32_t id) {
        client.Request(
            {FrameKind::Request, id, "weather"}, [](auto...) { return Engine::Result<>(); },
            [&heard, id](const Engine::Result<>&) { heard += std::to_string(id); },
            BrannockClient::withoutTimeout);
    };
    ask(1);
    // Request 1 loses its callback, so its answer below changes nothing. Request 2 is made
    // afterwards and is told as usual.
    client.ClearAllCallbacks();
    ask(2);
    for (const std::uint32_t id : {1u, 2u}) fromServer.onFrame({FrameKind::Answer, id});
    fromServer.onFrame({FrameKind::Push, 0, "rain", "r"});
    runtime.RunFrame();
    client.RemoveAllOnRouteEvents();
    fromServer.onFrame({FrameKind::Push, 0, "rain", "R"});
    // Nobody listens to either push now. The short one is kept for a later listener, while this
    // one of 100,000 characters is dropped.
    fromServer.onFrame({FrameKind::Push, 0, "rain", string(100'000, 'x')});
    runtime.RunFrame();
    EXPECT_EQ(heard, "2r");
    // Nobody listened, but somebody does now. What was too long to be kept is gone.
    client.OnRoute("rain", [&](const string& message) { heard += message; });
    fromServer.onFrame({FrameKind::Push, 0, "rain", "."});
    EXPECT_EQ(heard, "2r") << "never inside the call";
    runtime.RunFrame();
    // Traced: "2" from the second request, "r" from the push while somebody listened, then the
    // kept "R" ahead of the new ".".
    EXPECT_EQ(heard, "2rR.");
}

TEST(MetagameServerErrorTest, ItsCodeTellsWhyAPlayerMayNotComeIn) {
    const struct {
        const char* code;
        bool isBanned, isConflict;
    } cases[] = {{"403", true, false}, {"409", false, true}, {"403 ", false, false}, {"", false, false}};
    // The whole code has to match: "403 " with a space at its end bans nobody.
    for (const auto& [code, isBanned, isConflict] : cases) {
        const MetagameServerError error(code, "");
        EXPECT_EQ(error.IsAccountBanned(), isBanned) << code;
        EXPECT_EQ(error.IsLoginConflict(), isConflict) << code;
    }
}

// Allows two retries and reopens by itself. The letters in `heard` show which events the game is
// told and which it is spared.
TEST_F(MetagameTest, AConnectionThatShallLastOpensAgain) {
    MockGameServer patient({.connectionRetries = 2,
                            .isAutomaticReconnectionEnabled = true,
                            .handshakeParameters = {{"town", "M\xfcnchen"}, {"accountID", "eve"}}});
    MetagameConnection& lasting = patient.connection;
    string heard;
    lasting.OnConnected.Subscribe([&] { heard += 'c'; });
    lasting.OnReconnected.Subscribe([&] { heard += 'r'; });
    lasting.OnFailedToConnect.Subscribe([&](const auto&) { heard += 'f'; });
    lasting.OnDisconnected.Subscribe([&](const auto&) { heard += 'd'; });
    // Runs enough frames for the attempts in question, then returns the events since the last run
    // and clears them.
    const auto run = [&] {
        for (int i = 0; i < 8; ++i) runtime.RunFrame();
        return std::exchange(heard, {});
    };
    // Two absences use up the first attempt and one retry. The second retry succeeds, and the game
    // hears of one connection and no failures.
    patient.absences = 2;
    lasting.Connect();
    EXPECT_EQ(run(), "c");
    // The byte \xfc is not valid UTF-8, and the handshake has to be, so it goes out as the
    // replacement character U+FFFD.
    EXPECT_NE(patient.handshake.find("\"town\":\"M\uFFFDnchen\""), string::npos);
    // The caller's accountID is left out: extra parameters can't stand in for who the player is.
    EXPECT_EQ(patient.handshake.find("eve"), string::npos);
    patient.absences = 1;
    patient.HangUp();
    // A reconnection that works is told as a plain connection, without a 'd' before it. The 'r' is
    // kept for a call of Reconnect.
    EXPECT_EQ(run(), "c");
    // More absences than this round and the next can use up, even if Reconnect also tries three
    // times. The loss is told just once the retries have run out, as 'd', whereas a failed
    // Reconnect is told as 'f'.
    patient.absences = 9;
    patient.HangUp();
    EXPECT_EQ(run(), "d") << "it tried three times";
    lasting.Reconnect();
    EXPECT_EQ(run(), "f");
    patient.absences = 0;
    lasting.Reconnect();
    EXPECT_EQ(run(), "r");
    // A silent farewell closes the connection without telling its listeners.
    lasting.Disconnect(MetagameConnection::Farewell::IsSilent);
    EXPECT_EQ(run(), "");
    EXPECT_FALSE(lasting.IsConnected());
}

TEST_F(MetagameTest, AnAnswerMayBeGivenSoMuchTime) {
    server.isSilent = true;
    Connect();
    const auto asking = connection.Request(Match3Routes::Start, {}, std::chrono::seconds(2));
    runtime.RunFor(1.9);
    EXPECT_FALSE(asking.IsDone());
    runtime.RunFor(0.2);
    // At 2.1 seconds the limit of 2 has passed. A time out ends this one request with its own
    // code, and the connection stays open, unlike with PC_RC_RESET.
    EXPECT_EQ(CodeOf(asking.Get().error()), "PC_RC_TIMEOUT");
    EXPECT_TRUE(connection.IsConnected());
}

TEST_F(MetagameTest, ASlowNetworkCanBePlayed) {
    server.MockRoute(Match3Routes::Start, [](const auto&) { return Empty(); });
    // Set before connecting, yet the handshake still takes a single frame, so it isn't slowed
    // down.
    connection.delay = {.latency = 1};
    Connect();
    const auto first = Start(), second = Start();
    // A whole exchange takes about one second: the first answer is still out at 0.95 and there at
    // 1.015. The second is there at 1.055, so the two wait side by side and don't add up to two
    // seconds.
    runtime.RunFor(0.95);
    EXPECT_FALSE(first.IsDone());
    runtime.RunFor(0.065);
    EXPECT_TRUE(first.IsDone());
    EXPECT_FALSE(second.IsDone()) << "one after the other";
    runtime.RunFor(0.04);
    EXPECT_TRUE(second.IsDone());
}

TEST_F(MetagameTest, QueuedRequestsCanBeTakenBack) {
    // In both rounds the sender sees the cancellation. The option decides what becomes of a
    // request already on its way: removed, it lets the next one leave at once; kept, it still
    // blocks the queue until it is answered.
    for (const bool isRemoved : {true, false}) {
        MockGameServer other({.removeCanceledQueuedRequests = isRemoved});
        other.isSilent = true;
        other.connection.Connect();
        runtime.RunFrame();
        other.connection.queued.ResumeRequests();
        Engine::CancellationSource wish;
        const auto first = other.connection.QueueRequest(StateRoutes::UpgradeSectionItem, {},
                                                         {.cancellation = wish.Token()});
        const auto second = other.connection.QueueRequest(Match3Routes::Start, {});
        EXPECT_EQ(other.asked.size(), 1u);
        wish.Cancel();
        runtime.RunFrame();
        EXPECT_THROW((void)first.Get(), Engine::OperationCancelled);
        EXPECT_EQ(other.asked.size(), isRemoved ? 2u : 1u) << "the next one leaves at once";
        // Whoever still waits is told of a cancellation, so clearing the queue leaves no task
        // pending.
        other.connection.queued.ClearAllRequests();
        EXPECT_THROW((void)second.Get(), Engine::OperationCancelled);
        EXPECT_FALSE(other.connection.queued.IsQueued(Match3Routes::Start));
    }
}

// With shouldHandleError a failure closes the connection, and the code and message decide whether
// the request is kept. A sender who has cancelled no longer has that effect, and a
// queueServerErrorHandler takes the decision over.
TEST_F(MetagameTest, WhatBecomesOfAFailedQueuedRequestIsForItsSenderToSay) {
    const struct {
        string code, message;
        bool isKept;
    } cases[] = {{"NUR-400", "", false}, {"NUR-000", "no", false}, {"NUR-000", "", true}, {"ODD", "", false}};
    // NUR-000 without a message is the one case here that keeps the request. The same code with a
    // message ends it, as do NUR-400 and ODD.
    for (const auto& [code, message, isKept] : cases) {
        server.MockRoute(StateRoutes::UpgradeSectionItem, [=](const auto&) -> protos::UpgradeSectionResponse {
            throw MockGameServer::Refusal{code, message};
        });
        Connect();
        connection.queued.ResumeRequests();
        const auto asking =
            connection.QueueRequest(StateRoutes::UpgradeSectionItem, {}, {.shouldHandleError = true});
        for (int i = 0; i < 3; ++i) runtime.RunFrame();
        EXPECT_FALSE(connection.IsConnected());
        EXPECT_EQ(connection.queued.IsQueued(StateRoutes::UpgradeSectionItem), isKept) << code;
        EXPECT_EQ(asking.IsDone(), !isKept);
        // Removes the request that one case keeps, or it would be sent first in the next round.
        connection.queued.ClearAllRequests();
    }
    Connect();
    connection.queued.ResumeRequests();
    Engine::CancellationSource wish;
    connection.QueueRequest(StateRoutes::UpgradeSectionItem, {},
                            {.cancellation = wish.Token(), .shouldHandleError = true});
    wish.Cancel();
    for (int i = 0; i < 3; ++i) runtime.RunFrame();
    EXPECT_TRUE(connection.IsConnected()) << "nobody waits for it any more";

    std::uint32_t failed = 0;
    connection.queued.queueServerErrorHandler = [&](const auto& request, const MetagameServerError& error) {
        failed = request.identifier;
        // The text is the code, a colon and the message, which is empty here.
        EXPECT_EQ(string(error.what()), "ODD: ");
    };
    Connect();
    connection.queued.ResumeRequests();
    Build(1);
    runtime.RunFrame();
    EXPECT_TRUE(connection.IsConnected());
    // With the handler set, the request stays in the queue and the line stays open until somebody
    // decides. The identifier given to the handler is what CancelQueuedRequest needs.
    EXPECT_TRUE(connection.queued.IsQueued(StateRoutes::UpgradeSectionItem));
    connection.CancelQueuedRequest(failed);
}

TEST_F(MetagameTest, TakingBackAFailedRequestLetsTheNextOneLeave) {
    for (const bool isRemoved : {true, false}) {
        MockGameServer other({.removeCanceledQueuedRequests = isRemoved});
        other.MockRoute(Match3Routes::Start, [](const auto&) { return Empty(); });
        std::uint32_t failed = 0;
        other.connection.queued.queueServerErrorHandler = [&](const auto& request, const auto&) {
            failed = request.identifier;
        };
        other.connection.Connect();
        runtime.RunFrame();
        const Engine::Task<> draining = other.connection.queued.ResumeRequests();
        // The mock has no route for this one, so it fails and the handler learns its identifier.
        // The second request could be answered but stands behind it.
        const auto first = other.connection.QueueRequest(StateRoutes::UpgradeSectionItem, {});
        const auto second = other.connection.QueueRequest(Match3Routes::Start, {});
        runtime.RunFrame();
        runtime.RunFrame();
        EXPECT_TRUE(draining.IsDone());
        EXPECT_EQ(other.asked.size(), 1u) << "it waits for the handler's word";
        // Gives the handler's word. The next request has to leave without another ResumeRequests,
        // whichever way the server's option for cancelled requests is set.
        other.connection.CancelQueuedRequest(failed);
        runtime.RunFrame();
        runtime.RunFrame();
        EXPECT_TRUE(second.IsDone());
    }
}

}  // namespace
}  // namespace Vuderaz::Platform
