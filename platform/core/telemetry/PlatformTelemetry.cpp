/*
 * Decides by one random draw whether this device sends its metrics, and passes them on in regular
 * flushes if it does. The upload's callback has Gather take the new values from the instruments
 * and add them to the outbox as one entry, then lets the outbox send. Dispose gathers a last time
 * and saves the outbox without sending. The order of the members matters: metrics reads options
 * while it is built, and the upload's callbacks use options, metrics and outbox, so upload comes
 * last.
 */
#include "platform/core/telemetry/PlatformTelemetry.h"

#include <stdexcept>

#include "engine/core/Clock.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Random.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {
namespace {

using Engine::Json;

TextMap GlobalTags(const PlatformIdentity& identity, PlatformType platformType, const TextMap& additional) {
    TextMap tags{{"game_id", identity.gameTokenId},
                 {"sdk_environment", std::string(Engine::NameOf(identity.environment))},
                 {"platform", std::string(Engine::NameOf(platformType))},
                 {"game_version", identity.gameVersion},
                 {"sdk_version", std::string(PlatformIdentity::platformVersion)}};
    for (const auto& [key, value] : additional) {
        // Additional tags can't replace the five above: one named "platform" throws, and the
        // constructor of PlatformTelemetry fails with it.
        if (tags.Contains(key))
            throw std::invalid_argument("[Telemetry] All metrics have a tag `" + key + "`");
        tags.Set(key, value);
    }
    return tags;
}

// Text for the log: the tags region=eu and tier=2 become "region: eu, tier: 2", and no tags give
// an empty text.
std::string ListOf(const TextMap& tags) {
    std::string list;
    for (const auto& [key, value] : tags) list += (list.empty() ? "" : ", ") + key + ": " + value;
    return list;
}

}  // namespace

PlatformTelemetry::PlatformTelemetry(TelemetryOptions wanted, const PlatformIdentity& identity,
                                     PlatformType platformType, FilePersistency file,
                                     PlatformApplicationEvents& events, IPlatformNetworking& networking,
                                     PlatformLogger logger)
    : options(std::move(wanted)),
      logger(std::move(logger)),
      tenantId(identity.TenantId()),
      sampleSubject(Engine::Randoms::Current().decoration.Float()),
      metrics(Engine::Clock::Current(), GlobalTags(identity, platformType, options.additionalGlobalTags)),
      outbox(std::move(file), networking,
             {PlatformServiceHosts::TelemetryHost, "POST /v1/metrics", /*entries=*/"resourceMetrics",
              /*mostEntries=*/1, /*divided=*/"/resourceMetrics/0/scopeMetrics/0/metrics"}),
      upload(
          events, [this] { return options.flushInterval; },
          [this] {
              // Until there is room again the instruments go on counting.
              if (!outbox.IsFull()) Gather();
              // Called even when the outbox was full and nothing was gathered, so that what waits
              // there can go out and make room.
              outbox.Send();
          }) {
    // The parameter of the same name has been moved from by now, so the member must be named with
    // this.
    this->logger.LogDebug(
        "[Telemetry] sampling rate: {0}, flush interval: {1}, additional global tags: [{2}]",
        options.samplingRate, options.flushInterval.count(), ListOf(options.additionalGlobalTags));
    UpdateSamplingRate(options.samplingRate);
}

void PlatformTelemetry::UpdateSamplingRate(double samplingRate) {
    // A rate outside 0 to 1, NaN included, turns into 0 and not into the nearest limit: 1.5 is
    // stored as 0. With a draw of 0.3, a rate of 0.5 lets the device send and 0.2 doesn't.
    // Listeners are told at each call, even if the outcome is the same as before.
    const bool isPart = samplingRate >= 0 && samplingRate <= 1;
    options.samplingRate = isPart ? samplingRate : 0;
    if (IsEnabled()) logger.LogInfo("[Telemetry] User was sampled, telemetry enabled.");
    onUpdateSamplingRate(IsEnabled());
}

void PlatformTelemetry::Dispose() {
    upload.Dispose();
    Gather();
    outbox.Save();
}

void PlatformTelemetry::Gather() {
    // Leaves before TakeNew, so what was measured while the device doesn't send stays in the
    // instruments and goes out if a later rate lets it in.
    if (!IsEnabled()) return;
    Json recorded = metrics.TakeNew();
    if (recorded.empty()) return;
    logger.LogInfo("[Telemetry] Flushing metrics");
    const Json service{{"key", "service.name"}, {"value", {{"stringValue", tenantId}}}};
    const Json resource{{"attributes", Json::array({service})}, {"droppedAttributesCount", 0}};
    const Json scope{{"metrics", recorded}};
    // The metrics must lie under scopeMetrics/0/metrics of this entry, because the constructor
    // gave the outbox that path for dividing them.
    outbox.Add({}, {{"resource", resource}, {"scopeMetrics", Json::array({scope})}});
    onFlush(recorded);
}

}  // namespace Vuderaz::Platform
