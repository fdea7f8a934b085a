/*
 * Asks a service which audiences the player belongs to. The builder's steps come first: one leaves
 * the LiveOps options on the platform, the other needs them there to add Audiences. Fetch then
 * posts the player and the attributes, Judge decides from the status whether the answer is an
 * error, and what is left is the plain list of audiences.
 */
#include "platform/audiences/Audiences.h"

#include "engine/data/TolerantList.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithLiveOps(LiveOpsOptions wanted) {
    // The step holds its own copy of the options, so the caller's may be gone when it runs.
    return With(ServicePlace::LiveOps, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        platform.Add<LiveOpsOptions>(wanted);
    });
}

VuderazPlatformBuilder& VuderazPlatformBuilder::WithAudience(AudienceOptions wanted) {
    return With(ServicePlace::Audiences, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        const auto* liveOps = platform.Find<LiveOpsOptions>();
        // Without the options nothing is added, so whoever uses Find for Audiences has to expect
        // null.
        if (!liveOps) {
            platform.Get<PlatformLogger>().LogError(
                "[Platform] Audience module not initialized due to missing LiveOps config. Please provide it "
                "via the VuderazPlatformBuilder.WithLiveOps() method");
            return;
        }
        platform.Add<Audiences>(*liveOps, wanted, platform.Get<IPlatformNetworking>(),
                                platform.Get<PlatformIdentification>());
        platform.Report(PlatformService::Audience);
    });
}

namespace {

struct EvaluateResponse {
    Engine::TolerantList<Audience> segments;
    static auto Fields() { return Engine::Members<&EvaluateResponse::segments>(); }
};

// Only 200 counts as success; even a 204 ends as an "unknown error". The error carries the status
// as well as the message.
Exception Judge(const PlatformAnswer& answer) {
    const int status = answer.statusCode;
    if (status == 200) return nullptr;
    // This is empty unless the answer failed to be read, so a message may end after its colon, as
    // in "unauthorized access: ".
    const std::string inner =
        answer.deserializationException ? Engine::Describe(answer.deserializationException) : "";
    const auto error = [&](const std::string& message) {
        return Engine::MakeError<AudienceException>(status, message);
    };
    switch (status) {
        case 400: return error("bad request: " + inner);
        case 401: return error("unauthorized access: " + inner);
        case 404: return error("success on communication, but no entity was found: " + inner);
        case 500: return error("internal server error: " + inner);
        // A 503, for example, comes here. The raw data goes into the message, and the error's own
        // text when there is one.
        default:
            return error("unknown error: raw data: " + answer.rawData +
                         "; error message: " + (answer.error ? answer.error->message : ""));
    }
}

}  // namespace

// An empty apiUrl chooses the platform's own host. The game's options are copied, but the
// identification is kept by reference and has to outlive this object.
Audiences::Audiences(const LiveOpsOptions& game, const AudienceOptions& options,
                     IPlatformNetworking& networking, const PlatformIdentification& identification)
    : game(game),
      service(networking, options.apiUrl.empty() ? PlatformServiceHosts::AudienceHost : options.apiUrl,
              Judge),
      identification(identification) {}

Engine::Task<Result<std::vector<Audience>>> Audiences::Fetch(
    const Engine::OrderedMap<std::string, Engine::Json>& attributes) const {
    // The account is looked up at each call and not kept, so a fetch goes by the player known at
    // that moment.
    const Engine::Json body{{"game_id", game.gameId},
                            {"player_id", identification.Player().AccountId()},
                            {"attributes", Engine::DataWriter().Write(attributes)}};
    return Mapped(
        service.Ask<EvaluateResponse>({.route = "POST /api/v1/segments/evaluate",
                                       .body = ToJson(body),
                                       .headers = {{"Authorization", "keypair " + game.apiToken}}}),
        [](EvaluateResponse answer) -> std::vector<Audience> { return std::move(answer.segments); });
}

}  // namespace Vuderaz::Platform
