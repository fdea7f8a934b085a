/*
 * Measures 2,000 requests to a local game server one by one and reports medians and the longest
 * call, where an average would blur the outliers. Setting up goes from the launch of the servers
 * through connecting to the login, and a failure to connect or to log in ends the benchmark with a
 * message. In the loop each request gives two times from the same start: when the call returned,
 * and when its answer was there.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/local/ServerProcess.h"
#include "platform/metagame/MetagameConnection.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/authenticate_response.pb.h"
#include "protocol/incentive.pb.h"
#include "protocol/routes/AuthenticationRoutes.h"
#include "protocol/routes/IncentiveRoutes.h"

namespace Vuderaz::Platform {
namespace {

using Rivoze::Server::Routes::AuthenticationRoutes;
using Rivoze::Server::Routes::IncentiveRoutes;
using Clock = std::chrono::steady_clock;
using Microseconds = std::chrono::duration<double, std::micro>;

// Takes a copy, as nth_element rearranges it. With an even count it gives the upper of the two
// middle values: 4, 1, 3, 2 has its middle at index 2, which is 3. The list must not be empty.
double Median(std::vector<double> times) {
    const auto middle = times.begin() + static_cast<std::ptrdiff_t>(times.size() / 2);
    std::nth_element(times.begin(), middle, times.end());
    return *middle;
}

// Goals: from the call to its answer under 1 ms at the median, over TLS and through the whole server; of
// that, less than 0.1 ms on the main thread for the call.
void ServerCalls(benchmark::State& state) {
    Engine::Journal::Instance().SetEcho(false);
    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}}};
    const auto platform = VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
                              .WithMetagameConnection({})
                              .Build();
    ServerProcess servers(LOOPRIDE_BACKEND,
                          std::filesystem::temp_directory_path() / "loopride-bench-servers");
    // Runs just the arrivals over and over instead of whole frames, so that the rest of a frame's
    // work doesn't lengthen the time to an answer.
    const auto await = [&](auto task) {
        while (!task.IsDone()) runtime.arrivals.Run();
        return task.Get();
    };
    // Launching is outside the measured loop, so here whole frames may run.
    auto launching = servers.Launch();
    while (!launching.IsDone()) runtime.RunFrame();
    UseServers(*launching.Get());
    auto& connection = platform->Get<MetagameConnection>();
    if (!await(connection.Connect())) return state.SkipWithError("no connection");
    protos::AuthenticateArgs who;
    who.set_id(platform->Identity()->accountId);
    who.set_security_token(platform->Identity()->securityToken);
    who.set_additional_args(R"({"TenantID":")" + platform->Identity()->TenantId() + "\"}");
    if (!await(connection.Request(AuthenticationRoutes::Authenticate, who)))
        return state.SkipWithError("not let in");

    std::vector<double> calls, answers;
    for (auto _ : state) {
        const Clock::time_point begun = Clock::now();
        const auto asking = connection.Request(IncentiveRoutes::GetIncentivesInfo, {});
        calls.push_back(Microseconds(Clock::now() - begun).count());
        // In a loop of this form SkipWithError doesn't leave by itself; the return does.
        if (!await(asking)) return state.SkipWithError("no answer");
        // Counted from the same start, so the answer's time includes that of the call.
        answers.push_back(Microseconds(Clock::now() - begun).count());
    }
    state.counters["call_us"] = Median(calls);
    state.counters["longest_call_us"] = *std::ranges::max_element(calls);
    state.counters["answer_us"] = Median(answers);
}
// The fixed number gives every run medians over equally many requests.
BENCHMARK(ServerCalls)->Iterations(2000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Vuderaz::Platform
