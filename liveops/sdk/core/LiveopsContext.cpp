/*
 * Prepares the calls to the live-ops services, judges their answers, and builds what the modules
 * share. Complete fills in each request before it goes out; afterwards a judge turns the answer
 * into an error, or into null where all went well. StatusOf reads the code back out of such an
 * error.
 */
#include "liveops/sdk/core/LiveopsContext.h"

#include <algorithm>

#include "engine/core/Uuid.h"

namespace VUV::Liveops {

using namespace Vuderaz::Platform;

std::string NewTraceId() { return Engine::NewUuid(); }

bool LiveopsRemoteConfig::IsEnabled(const std::string& flag) const {
    const auto found = std::ranges::find(featureFlags, flag, &Flag::name);
    return found != featureFlags.end() && found->enable;
}

Engine::Exception LiveopsService::JudgeOutcome(const PlatformAnswer& answer) {
    const int status = answer.statusCode;
    // Code 0 stands for no answer, and a 200 with an empty body counts as that too.
    if (status <= 0 || answer.rawData.empty()) return Engine::MakeError<ServiceError>(0, "response is null");
    const bool isSuccess = (status >= 200 && status < 300) || status == 304;
    return isSuccess ? nullptr : Engine::MakeError<ServiceError>(status, answer.rawData);
}

Engine::Exception LiveopsService::JudgeAnswer(const PlatformAnswer& answer) {
    // The status is judged first, so a 404 whose text doesn't parse stays a 404 and doesn't become
    // a 500.
    const Engine::Exception refusal = JudgeOutcome(answer);
    if (refusal || !answer.deserializationException) return refusal;
    return Engine::MakeError<ServiceError>(
        500, Engine::Describe(answer.deserializationException) + " => response text data: " + answer.rawData);
}

ServiceRequest LiveopsService::Complete(ServiceRequest request, const std::string& traceId) const {
    TextMap query;
    for (const auto& [name, value] : request.query) {
        if (!value.empty()) query.Add(name) = value;
    }
    request.query = std::move(query);
    if (!request.headers.Contains("Authorization")) request.headers.Set("Authorization", apiToken);
    if (!traceId.empty()) request.headers.Set("liveops-trace-id", traceId);
    request.options = PlatformNetworkingOptions{.exponentialBackoffMaxAttempts = 1};
    return request;
}

int StatusOf(const Engine::Exception& error) {
    const auto* answered = Engine::ErrorAs<ServiceError>(error);
    return answered != nullptr ? answered->code : 500;
}

// analytics is declared before options and so is built first, while given still holds its white
// list; the other order would read what has been moved away.
LiveopsContext::LiveopsContext(LiveopsOptions given)
    : analytics(given.analytics, given.remoteConfig.analyticsWhiteList),
      options(std::move(given)) {}

}  // namespace VUV::Liveops
