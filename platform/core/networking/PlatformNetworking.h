#pragma once

#include "engine/async/Cancellation.h"
#include "engine/web/WebRequest.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/networking/IPlatformNetworking.h"

namespace Vuderaz::Platform {

class Histogram;
class PlatformMetrics;
class PlatformThreading;
enum class PlatformType;
struct PlatformIdentity;

// Asks the platform's services over HTTPS, again and again where a failure may pass, and measures how long
// they take.
class PlatformNetworking : public IPlatformNetworking {
public:
    PlatformNetworking(const PlatformThreading& threading, const PlatformIdentity& identity,
                       PlatformType platformType, PlatformNetworkingOptions defaultOptions,
                       PlatformLogger logger);
    // Whoever still waits for an answer will not get one.
    void Dispose() { cancellation.Cancel(); }

    void MeasureWith(PlatformMetrics& metrics);

    TextMap GetPlatformHeaders() const override;

protected:
    void Send(PlatformRequest request, std::shared_ptr<ResponseReader> reader) override;

private:
    using Reader = std::shared_ptr<ResponseReader>;

    // From the first attempt to the call back.
    Engine::Task<> Carry(PlatformRequest request, Reader reader, Engine::Cancellation disposed);
    Engine::Task<> HandOver(PlatformAnswer answer, Reader reader, Engine::Cancellation disposed) const;
    Engine::WebRequest Prepare(const PlatformRequest& request, const std::string& id,
                               const PlatformNetworkingOptions& options) const;
    void Measure(const PlatformRequest& request, const Engine::WebAnswer& answer,
                 std::chrono::nanoseconds duration) const;
    // Gathering what a line tells costs more than the line is worth when nobody reads it.
    bool LogsDebug() const { return logger.Writes(PlatformLogLevel::Debug); }
    PlatformLogger LoggerFor(const PlatformRequest& request) const;
    PlatformLogger About(const PlatformRequest& request) const;

    const PlatformThreading& threading;
    const PlatformIdentity& identity;
    PlatformType platformType;
    PlatformNetworkingOptions defaultOptions;
    PlatformLogger logger;
    Histogram* requestDuration = nullptr;
    Engine::CancellationSource cancellation;
};

}  // namespace Vuderaz::Platform
