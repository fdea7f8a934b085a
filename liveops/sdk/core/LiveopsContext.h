#pragma once

#include <functional>
#include <type_traits>

#include "liveops/sdk/core/AnalyticsWrapper.h"
#include "liveops/sdk/core/LiveopsLogger.h"
#include "liveops/sdk/core/LiveopsOptions.h"
#include "platform/core/networking/ServiceClient.h"

namespace VUV::Liveops {

// Ties what services and events tell of one thing that happened: "2f1b8c44-5a0e-4c1d-9a57-0d7c1be3f6a2".
std::string NewTraceId();

// Asks one of the live-ops services. Each question is asked once: whoever wants to know asks again.
class LiveopsService {
public:
    LiveopsService(Vuderaz::Platform::IPlatformNetworking& networking, std::string_view address,
                   std::string apiToken)
        : client(networking, address, JudgeOutcome),
          reader(networking, address, JudgeAnswer),
          apiToken(std::move(apiToken)) {}

    // `traceId` goes along where there is one.
    template <class Answer = void>
    Engine::Task<Engine::Result<Answer>> Ask(Vuderaz::Platform::ServiceRequest request,
                                             const std::string& traceId = {}) const {
        return (std::is_void_v<Answer> ? client : reader)
            .template Ask<Answer>(Complete(std::move(request), traceId));
    }

private:
    static Engine::Exception JudgeOutcome(const Vuderaz::Platform::PlatformAnswer& answer);
    // Of an answer that doesn't read, the error tells what there was to read.
    static Engine::Exception JudgeAnswer(const Vuderaz::Platform::PlatformAnswer& answer);
    Vuderaz::Platform::ServiceRequest Complete(Vuderaz::Platform::ServiceRequest request,
                                               const std::string& traceId) const;

    Vuderaz::Platform::ServiceClient client, reader;
    std::string apiToken;
};

// As services and events tell it: 0 when nobody answered, 500 for an answer that doesn't read.
int StatusOf(const Engine::Exception& error);

// What the modules of one SDK share.
class LiveopsContext {
public:
    explicit LiveopsContext(LiveopsOptions options);

    const LiveopsRemoteConfig& Config() const { return options.remoteConfig; }
    std::string GameId() const { return std::to_string(options.remoteConfig.gameId); }
    const std::string& PlayerId() const { return options.playerId; }
    // Of the SDK, or of one of its modules.
    LiveopsLogger Logger(std::string_view module = {}) const { return LiveopsLogger(options.logger, module); }
    LiveopsService At(std::string_view address) const {
        return LiveopsService(options.networking, address, options.remoteConfig.apiToken);
    }

    const AnalyticsWrapper analytics;

private:
    LiveopsOptions options;
};
using LiveopsContextPtr = std::shared_ptr<const LiveopsContext>;

// For what is refused before anybody is asked.
template <class T = void>
Engine::Task<Engine::Result<T>> Failed(Engine::Exception error) {
    co_return error;
}

// For what the game does. What throws has failed, and so has what nobody finishes, as a dialog that goes with
// its scene.
inline Engine::Task<Engine::Result<>> Settled(std::function<Engine::Task<Engine::Result<>>()> deed) {
    try {
        co_return co_await deed();
    } catch (...) {
        co_return Engine::CaughtException();
    }
}

// Asks a module's service, and tells how that goes: "blast:get_blasts_requested", and then "_success" or
// "_failure". `take` gets the answer and the trace id, and says what the caller gets.
template <class Read, class Take>
auto AskAndTell(LiveopsContextPtr context, LiveopsService service, std::string what,
                Vuderaz::Platform::ServiceRequest request, TextMap about, Take take)
    -> Engine::Task<std::invoke_result_t<Take, Read&, const std::string&>> {
    const std::string traceId = NewTraceId();
    about.Set("liveops_trace_id", traceId);
    context->analytics.SendEvent(what + "_requested", about);
    request.query = {{"platform", "PLATFORM_ANDROID"}};
    Engine::Result<Read> answer = co_await service.template Ask<Read>(std::move(request), traceId);
    if (!answer) {
        const std::string problem = Engine::Describe(answer.error());
        const std::string status = std::to_string(StatusOf(answer.error()));
        context->Logger().LogWarning("{0} failed: {1} (code {2})", what, problem, status);
        about.Set("error_message", problem);
        about.Set("status_code", status);
        context->analytics.SendEvent(what + "_failure", about);
        co_return answer.error();
    }
    context->analytics.SendEvent(what + "_success", about);
    co_return take(*answer, traceId);
}

}  // namespace VUV::Liveops
