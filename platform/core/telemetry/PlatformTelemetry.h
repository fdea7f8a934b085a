#pragma once

#include "platform/core/events/RegularUpload.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/networking/Outbox.h"
#include "platform/core/telemetry/PlatformMetrics.h"
#include "platform/core/telemetry/TelemetryOptions.h"

namespace Vuderaz::Platform {

enum class PlatformType;
struct PlatformIdentity;

// Measures how the platform does, and on a part of all devices sends what was measured to the collector.
class PlatformTelemetry {
public:
    PlatformTelemetry(TelemetryOptions options, const PlatformIdentity& identity, PlatformType platformType,
                      FilePersistency file, PlatformApplicationEvents& events,
                      IPlatformNetworking& networking, PlatformLogger logger);
    void Dispose();

    PlatformMetrics& Metrics() { return metrics; }

    // Whether this device is among those that send. Decided by one draw for the platform's whole life; only
    // the rate may change.
    bool IsEnabled() const { return sampleSubject < options.samplingRate; }
    void UpdateSamplingRate(double samplingRate);
    // Counts from the next flush on.
    void SetFlushInterval(std::chrono::milliseconds interval) { options.flushInterval = interval; }

    // Hears the metrics that go out next.
    Engine::Event<const Engine::Json&> onFlush;
    // Hears whether this device sends from now on.
    Engine::Event<bool> onUpdateSamplingRate;

private:
    // Puts what was measured since the last time into the outbox.
    void Gather();

    TelemetryOptions options;
    PlatformLogger logger;
    std::string tenantId;
    double sampleSubject;
    PlatformMetrics metrics;
    Outbox outbox;
    RegularUpload upload;
};

}  // namespace Vuderaz::Platform
