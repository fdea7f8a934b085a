/*
 * Sends real HTTPS requests through the platform's networking to a local test server and checks
 * what goes over the wire, what is tried again, and how wrong answers, time outs and disposal end.
 * Most tests set `answer` to script the server, call Ask, which runs the game until the response
 * is told, and compare. `requests` counts what the server was asked and is set back where a test
 * depends on it. The servers' functions run beside the game's thread, so what both sides touch at
 * the same time needs a lock or an atomic.
 */
#include <atomic>
#include <mutex>
#include <thread>

#include "engine/storage/Files.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/cloudsave/CloudSaveClient.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/networking/ServiceClient.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform {
namespace {

using namespace std::chrono_literals;
using std::string;

// The name has a default that servers here don't send, so tests can tell a missing or null name
// from one that was delivered.
struct Product {
    string name = "unnamed";
    int price = 0;

    static auto Fields() { return Engine::Members<&Product::name, &Product::price>(); }
};
using Response = PlatformNetworkResponse<Product>;

string Url(std::string_view host, const string& path) { return "https://" + string(host) + path; }

class NetworkingTest : public PlatformTest {
protected:
    // Asks, and runs the game until it is told.
    Response Ask(PlatformRequest request) {
        std::optional<Response> told;
        // The callback writes into this function's locals, so Ask must not return before it has
        // run. It also checks two promises: the response is told once, and not inside SendRequest.
        networking.SendRequest<Product>(std::move(request), [&](const Response& response) {
            EXPECT_FALSE(told) << "it was told twice";
            told = response;
        });
        EXPECT_FALSE(told) << "it was told inside the call";
        RunUntil([&] { return told.has_value(); });
        return told.value_or(Response());
    }

    std::unique_ptr<VuderazPlatform> platform =
        VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
            .WithLoggerOptions({PlatformLogLevel::Debug})
            .Build();
    // Fetched out of `platform`, so it is declared after it and must not be used once a test has
    // reset the platform.
    IPlatformNetworking& networking = platform->Get<IPlatformNetworking>();
};

TEST_F(NetworkingTest, ServicesAreToldWhoPlaysAndOthersArent) {
    string seen;
    answer = [&](const string& request) {
        seen = request;
        return Answer("200 OK", R"({"price": 5, "name": null, "more": [1]})");
    };
    platform->Identity()->accountId = "a-player";
    platform->Identity()->securityToken = "secret";
    PlatformRequest request{HTTPMethod::Post, Url(PlatformServiceHosts::StoreHost, "/orders"),
                            R"({"a":"é"})"};
    networking.SetPlatformHeader("X-Service", "old");
    // Header names are compared without regard to case: this replaces "X-Service", and the newer
    // spelling is the one sent. The removal below finds "X-Gone" in the same way.
    networking.SetPlatformHeader("x-service", "new");
    networking.SetPlatformHeader("X-Gone", "1");
    networking.RemovePlatformHeader("x-gone");
    // Tries to pose as another player, as the forged token among the request's own headers does.
    // The platform's identity has to win over both.
    networking.SetPlatformHeader("Vuderaz-Platform-Player-Id", "eve");
    request.query = {{"first", "a&b=c d+e"}, {"second", "2"}};
    request.headers = {{"X-Own", "mine"}, {"X-Empty", ""}, {"Vuderaz-Platform-Player-Token", "forged"}};

    const TextMap headers = networking.GetPlatformHeaders();
    // Seven are x-service and the six that the platform adds: SDK version, bundle, tenant, player,
    // token and runtime platform. X-Gone is gone, and the player's id isn't doubled.
    EXPECT_EQ(headers.Size(), 7);
    EXPECT_EQ(*headers.Find("Vuderaz-Platform-Player-Id"), "a-player");

    const Response response = Ask(request);
    EXPECT_EQ(response.statusCode, 200);
    EXPECT_FALSE(response.error);
    EXPECT_FALSE(response.deserializationException);
    // A null leaves the member's default in place, and the unknown field "more" is ignored.
    EXPECT_EQ(response.data.name, "unnamed");
    EXPECT_EQ(response.data.price, 5);
    // Separators inside a value are escaped, and a space becomes %20 while a plus becomes %2B, so
    // neither can be mistaken for the other.
    EXPECT_TRUE(seen.starts_with("POST /orders?second=2&first=a%26b%3Dc%20d%2Be HTTP/1.1\r\n")) << seen;
    for (const char* line :
         {"Content-Type: application/json; charset=UTF-8", "X-Own: mine", "x-service: new",
          "Vuderaz-Platform-SDK-Version: 1.37.0", "Vuderaz-Platform-Bundle-Id: com.loopride.game",
          "Vuderaz-Platform-Tenant-Id: loopride:production", "Vuderaz-Platform-Player-Id: a-player",
          "Vuderaz-Platform-Player-Token: secret", "Vuderaz-Platform-Runtime-Platform: Linux"}) {
        EXPECT_NE(seen.find(line + string("\r\n")), string::npos) << line << " is missing in\n" << seen;
    }
    EXPECT_TRUE(seen.ends_with("\r\n\r\n{\"a\":\"é\"}")) << seen;
    EXPECT_EQ(seen.find("X-Gone"), string::npos);
    EXPECT_EQ(seen.find("eve"), string::npos);
    const string log = TakeLog();
    EXPECT_EQ(log.find("secret"), string::npos) << log;
    EXPECT_EQ(log.find("a%26b"), string::npos) << "queries may hold secrets:\n" << log;

    const string port = server.Address().substr(server.Address().rfind(':'));
    // None of these may learn who plays. The last address has the store's name in front of an @,
    // which makes it mere user information; the real host is 127.0.0.1. So the decision has to
    // rest on the parsed host, not on how the address begins.
    for (const string& stranger :
         {Url(PlatformServiceHosts::TelemetryHost, "/"), server.Address(),
          "https://" + string(PlatformServiceHosts::StoreHost) + "@127.0.0.1" + port}) {
        request.url = stranger;
        Ask(request);
        EXPECT_EQ(seen.find("a-player"), string::npos) << stranger << '\n' << seen;
    }
}

TEST_F(NetworkingTest, WhatMayPassIsTriedAgainWithLongerAndLongerWaits) {
    struct Case {
        string answer;
        int attempts, status;
        const char* error;
        double seconds;
    };
    // Five attempts have four waits between them, doubling from 2 seconds: 2 + 4 + 8 + 16 = 30. A
    // 404 won't change and is asked once. The third answer promises 100 bytes and breaks off after
    // 7, so its status is known but the connection counts as failed. The last one isn't HTTP and
    // has no status at all.
    const Case cases[]{
        {Answer("404 Not Found", R"({"name": "gone"})"), 1, 404, "ProtocolError", 0},
        {Answer("503 Busy", "{}"), 5, 503, "ProtocolError", 2 + 4 + 8 + 16},
        {"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n{\"name\"", 5, 200, "ConnectionError",
         2 + 4 + 8 + 16},
        {"I am no server\r\n\r\n", 5, 0, "ConnectionError", 2 + 4 + 8 + 16},
    };
    for (const Case& expected : cases) {
        answer = [&](const string&) { return expected.answer; };
        requests = 0;
        const double begun = runtime.clock.ScaledSeconds();
        const Response response = Ask({HTTPMethod::Get, Url(PlatformServiceHosts::StoreHost, "/")});
        EXPECT_EQ(requests, expected.attempts) << expected.answer;
        EXPECT_EQ(response.statusCode, expected.status) << expected.answer;
        ASSERT_TRUE(response.error) << expected.answer;
        EXPECT_EQ(response.error->message, expected.error) << expected.answer;
        // A lower bound, since attempts start with a frame and may begin a little late.
        EXPECT_GE(runtime.clock.ScaledSeconds() - begun, expected.seconds) << expected.answer;
    }
    answer = [](const string&) { return Answer("404 Not Found", R"({"name": "gone"})"); };
    // The body is read also when the status is an error, so callers can use what the service says
    // about it.
    EXPECT_EQ(Ask({HTTPMethod::Get, Url(PlatformServiceHosts::StoreHost, "/")}).data.name, "gone");

    // So many attempts that doubling would pass every bound.
    answer = [this](const string&) { return Answer(requests < 40 ? "500 Oh" : "200 OK", "{}"); };
    requests = 0;
    PlatformRequest patient{HTTPMethod::Get, Url(PlatformServiceHosts::StoreHost, "/")};
    // Without the bound of one second the waits would go on doubling: the thirty-ninth would
    // already be 2^39 seconds.
    patient.options = {.exponentialBackoffMaxAttempts = 1'000'000, .maxRetryInterval = 1s};
    EXPECT_EQ(Ask(patient).statusCode, 200);
}

// So services know that they have carried it out.
TEST_F(NetworkingTest, WhatIsSentAgainHasTheSameName) {
    std::vector<string> names;
    answer = [&](const string& request) {
        // Cuts out the header's name, 17 characters with the colon and space, and the first 33 of
        // its value, which is enough to compare keys.
        names.push_back(request.substr(request.find("Idempotency-Key: ")).substr(0, 50));
        return Answer(names.size() == 1 ? "503 Busy" : "200 OK", "{}");
    };
    for (int order = 0; order < 2; ++order)
        Ask({HTTPMethod::Post, Url(PlatformServiceHosts::StoreHost, "/"), "{}"});
    Ask({HTTPMethod::Post,
         Url(PlatformServiceHosts::StoreHost, "/"),
         "{}",
         {},
         {{"idempotency-key", "mine"}}});
    // The first order is sent twice because of the 503, the second once, and the one with its own
    // key once. The retry repeats its key, a new order gets a new one, and a key given by the
    // caller is kept.
    ASSERT_EQ(names.size(), 4);
    EXPECT_EQ(names[0], names[1]);
    EXPECT_NE(names[1], names[2]);
    EXPECT_TRUE(names[3].starts_with("Idempotency-Key: mine\r\n")) << names[3];
}

TEST_F(NetworkingTest, WrongAnswersAndRequestsEndInOneClearError) {
    const string endless = R"({"name": ")" + string(3'000'000, 'x') + "\"";
    // A million open brackets would exhaust the stack of a parser that calls itself for each
    // level, so depth has to end in an error too.
    const string deep(1'000'000, '[');
    for (const string& body :
         {string(), string("<html>"), string("[1]"), string(R"({"price": "much"})"),
          string(R"({"price": 99999999999})"), string("{\"name\": \"\xff\"}"), endless, deep}) {
        answer = [&](const string&) { return Answer("200 OK", body); };
        const Response response = Ask({HTTPMethod::Get, Url(PlatformServiceHosts::StoreHost, "/")});
        // The exchange itself went well, so `error` stays empty and the failure to read the body
        // is told separately. The data keep their defaults, and rawData still holds what came.
        EXPECT_FALSE(response.error) << body.substr(0, 100);
        EXPECT_TRUE(response.deserializationException) << body.substr(0, 100);
        EXPECT_EQ(response.data.name, "unnamed") << body.substr(0, 100);
        EXPECT_EQ(response.rawData, body);
    }
    // The same long name with its closing brace is read in full, so it was the missing end that
    // failed above and not the length.
    answer = [&](const string&) { return Answer("200 OK", endless + "}"); };
    EXPECT_EQ(Ask({HTTPMethod::Get, Url(PlatformServiceHosts::StoreHost, "/")}).data.name.size(), 3'000'000);

    requests = 0;
    const Response withBody = Ask({HTTPMethod::Get, Url(PlatformServiceHosts::StoreHost, "/"), "{}"});
    EXPECT_EQ(withBody.statusCode, -1);
    EXPECT_EQ(withBody.error->message, "GET method does not allow payload");
    EXPECT_EQ(Ask({HTTPMethod::Unknown, Url(PlatformServiceHosts::StoreHost, "/")}).error->message,
              "Invalid HTTP method");
    EXPECT_EQ(Ask({HTTPMethod::Get, "store"}).error->message, "Invalid address");
    // These mistakes are found before anything is sent, and the negative status can't be mistaken
    // for one from a server.
    EXPECT_EQ(requests, 0);
}

TEST_F(NetworkingTest, ATimeOutIsToldAtOnceSinceTheServiceMayHaveActed) {
    TestServer silent([](TestServer::Peer& peer, const string&) { peer.WaitUntilItHangsUp(); });
    // This server is not the fixture's own, so its certificate has to be trusted first, or the
    // request would fail before it could time out.
    runtime.web.TrustAuthority(silent.Certificate());
    PlatformRequest request{HTTPMethod::Post, silent.Address(), "{}"};
    request.options = {.requestTimeout = 1s};
    const Response response = Ask(request);
    EXPECT_EQ(response.statusCode, static_cast<int>(NetworkError::Timeout));
    EXPECT_TRUE(response.error);
}

TEST_F(NetworkingTest, WhatIsWorthKnowingIsAskedAgainAfterATimeOut) {
    std::atomic<int> asked = 0;
    TestServer silentAtFirst([&](TestServer::Peer& peer, const string&) {
        // The first request is left hanging until the client gives up, the second is answered. The
        // counter is atomic because the server's side changes it.
        if (++asked == 1) return peer.WaitUntilItHangsUp();
        peer.Write(Answer("200 OK", R"({"name": "known"})"));
    });
    runtime.web.TrustAuthority(silentAtFirst.Certificate());
    PlatformRequest question{HTTPMethod::Get, silentAtFirst.Address()};
    // Untiring options try again after a time out, which suits a question that changes nothing.
    // The limit is shortened so that the test needn't wait long.
    question.options = PlatformNetworkingOptions::Untiring();
    question.options->requestTimeout = 1s;
    EXPECT_EQ(Ask(question).data.name, "known");
}

// Takes the request by value, since the coroutine goes on after its caller's statement has ended.
// `networking` and `end` are references and have to outlive the wait.
Engine::Task<> TellEnd(IPlatformNetworking& networking, PlatformRequest request, string& end) {
    const Engine::Task<Response> asking = networking.SendRequest<Product>(std::move(request));
    try {
        const Response response = co_await asking;
        end = std::to_string(response.statusCode);
    } catch (const Engine::OperationCancelled&) {
        end = "cancelled";
    }
}

TEST_F(NetworkingTest, ADisposedPlatformAsksNoMoreAndCallsNobodyBack) {
    string first, second;
    const PlatformRequest request{HTTPMethod::Get, Url(PlatformServiceHosts::StoreHost, "/")};
    TellEnd(networking, request, first);
    RunUntil([&] { return !first.empty(); });
    EXPECT_EQ(first, "200");

    answer = [](const string&) { return Answer("500 Oh", "{}"); };
    requests = 0;
    TellEnd(networking, request, second);
    RunUntil([&] { return requests == 2; });
    // It may be waiting for the answer or, after it, for its next attempt.
    platform.reset();
    // Longer than the 30 seconds that the remaining waits could take, so another attempt would
    // show in `requests`.
    runtime.RunFor(60);
    EXPECT_EQ(second, "cancelled");
    EXPECT_EQ(requests, 2);
}

// Older services know the game by a password, not the player, and say when nothing is new.
TEST_F(NetworkingTest, ServicesAreAskedEachInItsOwnWay) {
    const ServiceClient service(networking, PlatformServiceHosts::StoreHost, JudgeByKindOfStatus);
    // The first argument is a tag that carries the answer's type, because a lambda's template
    // parameter can't be given plainly in a call.
    const auto ask = [&]<class T>(std::type_identity<T>, const string& status, const string& body) {
        answer = [=](const string&) { return Answer(status, body); };
        const auto asking =
            service.Ask<T>({.route = "GET /offers",
                            .options = PlatformNetworkingOptions{.exponentialBackoffMaxAttempts = 1}});
        RunUntil([&] { return asking.IsDone(); });
        return asking.Get();
    };
    const std::type_identity<WithStatus<Product>> product;
    // Statuses of the 2xx kind and 304 count as success, also with an empty body. Broken JSON
    // fails despite its 200, and so does a 503.
    EXPECT_EQ(ask(product, "206 Partial", R"({"price":5})")->answer.price, 5);
    EXPECT_EQ(ask(product, "304 Not Modified", "")->status, 304);
    EXPECT_EQ(ask(product, "200 OK", "")->status, 200);
    EXPECT_FALSE(ask(product, "200 OK", "{"));
    const int before = requests;
    EXPECT_FALSE(ask(product, "503 Service Unavailable", "{}"));
    EXPECT_EQ(requests, before + 1) << "once is enough";

    const std::filesystem::path file = folder.path / "picture.png";
    ASSERT_TRUE(Engine::Picture(3, 2).WritePng(file));
    const std::type_identity<Engine::Picture> picture;
    EXPECT_EQ(ask(picture, "200 OK", *Engine::ReadWholeFile(file))->width, 3);
    EXPECT_FALSE(ask(picture, "200 OK", "{}"));

    EXPECT_EQ(BasicCredentials("game", "a:b"), (TextMap{{"Authorization", "Basic Z2FtZTphOmI="}}));
    // Without a password there is no header at all, rather than one with an empty password.
    EXPECT_EQ(BasicCredentials("game", ""), TextMap());
}

// The first version has to be sent again, and a newer one doesn't wait for that.
TEST_F(NetworkingTest, ADocumentsNewestVersionStays) {
    std::mutex mutex;
    string heard;
    // Returns a copy made under the lock, so calling it with an empty string is a way to read
    // `heard` from either side.
    const auto hear = [&](const string& more) {
        const std::lock_guard lock(mutex);
        return heard += more;
    };
    answer = [&](const string& request) {
        if (!request.starts_with("POST /documents/")) return Answer("200 OK", "{}");
        // Takes the character behind "document":, which is the version. Just the very first
        // request finds `heard` equal to "1"; it is held until another one arrives and then fails.
        if (hear(request.substr(request.find("\"document\":") + 11, 1)) != "1") return Answer("200 OK", "{}");
        while (hear("") == "1") std::this_thread::yield();
        return Answer("503 Service Unavailable", "");
    };
    const CloudSave::CloudSaveClient cloud(networking, platform->Get<PlatformIdentification>());
    std::vector publishing{cloud.PublishDocument("park", 1)};
    // Waits until version 1 is at the server, so version 2 is published while the first is still
    // unanswered.
    RunUntil([&] { return hear("") == "1"; });
    publishing.push_back(cloud.PublishDocument("park", 2));
    for (const auto& one : publishing) {
        RunUntil([&] { return one.IsDone(); });
        EXPECT_TRUE(one.Get());
    }
    // Traced: 1 arrives and is held, 2 arrives without waiting for it, 1 is sent again after its
    // 503, and 2 is sent once more because the late 1 may have replaced it. The newest version is
    // the last to be written.
    EXPECT_EQ(heard, "1212");
}

TEST(ResultTest, LogsTellHowSomethingEnded) {
    EXPECT_EQ(ToString(Result<>()), "Result: IsSuccessful=True Exception=null");
    EXPECT_EQ(ToString(Result<>(Engine::MakeError("no"))), "Result: IsSuccessful=False Exception=no");
    EXPECT_EQ(ToString(Result<string>("a")), "Result: IsSuccessful=True, Exception={ null }, Value={ a }");
    EXPECT_EQ(ToString(Result<int>(Engine::MakeError("no"))),
              "Result: IsSuccessful=False, Exception={ no }, Value={ null }");
    // The two errors differ in their details alone, and the hash leaves those out.
    EXPECT_EQ(std::hash<Error>()({"a", "b", {{"c", "d"}}}), std::hash<Error>()({"a", "b", {}}));
    EXPECT_EQ(ToString(SystemInfo{PlatformType::Android, "14", SystemAndroidInfo{34, "b", "d"}}),
              "SystemInfo: Platform=Android, Version=14, Android={ SystemAndroidInfo: APILevel=34, Brand=b, "
              "Device=d }");
}

}  // namespace
}  // namespace Vuderaz::Platform
