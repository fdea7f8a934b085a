/*
 * Times single requests to a game server that runs as a process of its own, one that reads and one
 * that writes. Online brings up the runtime, the servers, the platform and a connection that is
 * let in; Ask then sends one question after another and waits for each answer by running frames.
 * The benchmark's time covers the way there and back, while a counter keeps the main thread's
 * share for the call alone.
 */
#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/local/ServerProcess.h"
#include "platform/metagame/MetagameConnection.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/authenticate_response.pb.h"
#include "protocol/currency.pb.h"
#include "protocol/incentive.pb.h"
#include "protocol/routes/AuthenticationRoutes.h"
#include "protocol/routes/CurrencyRoutes.h"
#include "protocol/routes/IncentiveRoutes.h"

namespace Vuderaz::Platform {
namespace {

using namespace Rivoze::Server::Routes;

// A player whom the game server knows, over TLS.
class Online {
public:
    // The order matters: the servers must run before their addresses can be handed to UseServers,
    // that must be done before connecting, and the login travels over the connection.
    Online() {
        Engine::Journal::Instance().SetEcho(false);
        UseServers(*Await(servers.Launch()));
        if (!Await(connection.Connect())) throw std::runtime_error("Nobody is there");
        const PlatformIdentity& player = *platform->Identity();
        protos::AuthenticateArgs who;
        who.set_id(player.accountId);
        who.set_security_token(player.securityToken);
        // The extra arguments are JSON within a string field; a tenant t1 gives {"TenantID":"t1"}.
        who.set_additional_args(R"({"TenantID":")" + player.TenantId() + R"("})");
        if (!Await(connection.Request(AuthenticationRoutes::Authenticate, who)))
            throw std::runtime_error("Nobody knows the player");
    }

    // Runs frames on this thread until the task is done, with no limit of time, and hands out its
    // result.
    template <class T>
    T Await(Engine::Task<T> task) {
        while (!task.IsDone()) runtime.RunFrame();
        return task.Get();
    }

    // The order of these members counts: servers ask runtime for a path, and connection refers
    // into platform. They go in reverse, so the runtime lasts longest.
    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}}};
    ServerProcess servers{LOOPRIDE_BACKEND, runtime.files.PathOf("backend")};
    std::unique_ptr<VuderazPlatform> platform =
        VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
            .WithMetagameConnection({})
            .Build();
    MetagameConnection& connection = platform->Get<MetagameConnection>();
};

// Processor time of the calling thread alone, so that waiting and the work of other threads stay
// out.
std::chrono::nanoseconds ThreadTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

// Goal: under 1 ms from the call to its answer, and under 0.1 ms of the main thread for the call itself.
template <class Question, class Answer>
void Ask(benchmark::State& state, const Route<Question, Answer>& route, auto next) {
    Online game;
    std::chrono::nanoseconds calling{};
    for (auto _ : state) {
        // Made before the thread's clock is read, so that filling the message doesn't count as
        // part of the call.
        const Question question = next();
        const std::chrono::nanoseconds begun = ThreadTime();
        auto asking = game.connection.Request(route, question);
        calling += ThreadTime() - begun;
        if (!game.Await(std::move(asking))) state.SkipWithError("no answer");
    }
    // The sum over all passes is divided by their number: 50,000 microseconds in 1,000 passes are
    // shown as 50.
    state.counters["callMicroseconds"] =
        benchmark::Counter(static_cast<double>(calling.count()) / 1'000, benchmark::Counter::kAvgIterations);
}

void ServerReads(benchmark::State& state) {
    Ask(state, IncentiveRoutes::GetIncentivesInfo, [] { return google::protobuf::Empty(); });
}
// Real time, since the server works in another process, which this one's processor time leaves
// out.
BENCHMARK(ServerReads)->Unit(benchmark::kMicrosecond)->UseRealTime();

// It lies on the disk before the answer leaves.
void ServerWrites(benchmark::State& state) {
    // The lambda keeps its count between calls, so the totals run 1, 2, 3 and no request repeats
    // the one before.
    Ask(state, CurrencyRoutes::SetCurrencies, [coins = 0]() mutable {
        protos::Currency totals;
        totals.set_coins(++coins);
        return totals;
    });
}
BENCHMARK(ServerWrites)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace Vuderaz::Platform
