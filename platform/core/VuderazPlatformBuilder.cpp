#include "platform/core/VuderazPlatformBuilder.h"

#include "engine/core/Clock.h"
#include "engine/core/EnumNames.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/accounts/AddAccounts.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/cloudsave/AddCloudSave.h"
#include "platform/consent/AddPlayerConsent.h"
#include "platform/core/PlatformThreading.h"
#include "platform/core/UUIDValidator.h"
#include "platform/core/device/DesktopDeviceInfo.h"
#include "platform/core/device/DeviceParameters.h"
#include "platform/core/device/TrackingTransparency.h"
#include "platform/core/events/PlatformApplicationEvents.h"
#include "platform/core/logging/LogOutput.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/logging/RemoteLogger.h"
#include "platform/core/logging/UnhandledErrors.h"
#include "platform/core/networking/PlatformNetworking.h"
#include "platform/core/telemetry/PlatformTelemetry.h"

namespace Vuderaz::Platform {
namespace {

// Those behind it may be missing without harm to the game.
constexpr ServicePlace lastNeededPlace = ServicePlace::Accounts;

std::string Aborting(const std::string& reason) {
    return reason + ". Aborting Vuderaz Platform's initialization.";
}

// Computers have no identifier for advertisers; one may be set to try what a phone's would do.
std::function<std::string()> DesktopAdId() {
    return [id = Engine::PreferenceStore::Current().Get("Device.AdvertisingId", "")] { return id; };
}

}  // namespace

VuderazPlatformBuilder::VuderazPlatformBuilder(VuderazPlatformOptions wanted)
    : options(std::move(wanted)),
      loggerOptions(PlatformLoggerOptions::DefaultOptions(options.environment)) {
    if (Engine::NameOf(options.environment).empty())
        throw std::invalid_argument(Aborting("Invalid 'PlatformEnvironment'"));
    With(ServicePlace::PlayerConsent, AddPlayerConsent);
    With(ServicePlace::Identification, [](VuderazPlatform& platform) { AddIdentification(platform, ""); });
    With(ServicePlace::CloudSave, AddCloudSave);
    With(ServicePlace::Accounts, AddAccounts);
}

VuderazPlatformBuilder& VuderazPlatformBuilder::WithLoggerOptions(PlatformLoggerOptions wanted) {
    loggerOptions = std::move(wanted);
    return *this;
}

VuderazPlatformBuilder& VuderazPlatformBuilder::WithNetworkingOptions(PlatformNetworkingOptions wanted) {
    networkingOptions = wanted;
    return *this;
}

VuderazPlatformBuilder& VuderazPlatformBuilder::WithTelemetry(TelemetryOptions wanted) {
    telemetryOptions = std::move(wanted);
    return *this;
}

VuderazPlatformBuilder& VuderazPlatformBuilder::WithPlayer(std::string accountId) {
    options.playerAccountId = std::move(accountId);
    return *this;
}

VuderazPlatformBuilder& VuderazPlatformBuilder::WithCustomStoragePath(std::filesystem::path path) {
    options.storagePath = std::move(path);
    return *this;
}

VuderazPlatformBuilder& VuderazPlatformBuilder::WithAuthenticationResultHandler(
    AuthenticationHandler handler) {
    authenticationHandlers.push_back(std::move(handler));
    return *this;
}

VuderazPlatformBuilder& VuderazPlatformBuilder::With(ServicePlace place, Joining join) {
    others[place] = std::move(join);
    return *this;
}

std::unique_ptr<VuderazPlatform> VuderazPlatformBuilder::Build() {
    if (VuderazPlatform::IsAlreadyBuilt())
        throw std::logic_error(Aborting("The Vuderaz Platform SDK can only be initialized once"));
    if (options.playerAccountId && !IsValidUUID(*options.playerAccountId)) {
        throw std::invalid_argument("Vuderaz Platform cannot be built with invalid account ID '" +
                                    *options.playerAccountId +
                                    "'. Player account ID should have UUID format.");
    }
    const Engine::Clock& clock = Engine::Clock::Current();
    const std::chrono::nanoseconds begun = clock.Stopwatch();

    auto platform = std::make_unique<VuderazPlatform>(options);
    for (const AuthenticationHandler& handler : authenticationHandlers) {
        const Engine::Handle<VuderazPlatform> built(*platform);
        platform->authenticationResult.Subscribe(
            built, [=](const PlatformAuthenticationResult& result) { handler(*built, result); });
    }
    AddCore(*platform);
    const PlatformLogger& logger = platform->Get<PlatformLogger>();
    logger.LogInfo("[Platform] Building Platform instance for project {0} on {1} environment",
                   options.projectId, ToLowercaseString(options.environment));
    AddOthers(*platform);
    platform->Begin();

    const std::chrono::duration<double, std::milli> taken = clock.Stopwatch() - begun;
    platform->Get<PlatformTelemetry>()
        .Metrics()
        .CreateHistogram("vuderaz.platform.sdk.build_time",
                         "the build time of the Platform SDK in milliseconds", "ms")
        .Observe(taken.count());
    logger.LogInfo("[Platform] Finished building Platform instance");

    Report(*platform);
    return platform;
}

void VuderazPlatformBuilder::Report(const VuderazPlatform& platform) const {
    auto* analytics = platform.Find<Analytics::IAnalytics>();
    if (!analytics) {
        return platform.Get<PlatformLogger>().LogWarning(
            "Analytics is null. Cannot send analytics event tracking enabled services");
    }
    analytics->SendEvent("DeviceParameters", DeviceParameters(platform.Get<IPlatformDeviceInfo>()));
    analytics->SendEvent("PlatformSDKInitialized",
                         {{"enabled_services", platform.EnabledServices()},
                          {"sdk_version", std::string(PlatformIdentity::platformVersion)}});
}

// Each service is made from those above it.
void VuderazPlatformBuilder::AddCore(VuderazPlatform& platform) const {
    const PlatformIdentity& identity = *platform.Identity();
    const auto& threading = platform.Add<PlatformThreading>();
    auto& events = platform.Add<PlatformApplicationEvents>();
    const PlatformType type = platform.Add<IPlatformDeviceInfo, DesktopDeviceInfo>(events).System().platform;
    platform.Add<TrackingTransparency>(threading, DesktopAdId());

    const auto output = std::make_shared<LogOutput>(platform.Identity(), loggerOptions);
    const auto& logger = platform.Add<PlatformLogger>(loggerOptions.logLevel, output);
    platform.Add<UnhandledErrors>(logger, output);
    auto& networking = platform.Add<IPlatformNetworking, PlatformNetworking>(threading, identity, type,
                                                                             networkingOptions, logger);
    const bool isUploaded = loggerOptions.remoteLoggerOptions.isEnabled && !loggerOptions.remoteLogger;
    if (isUploaded && identity.gameTokenId.empty()) {
        logger.LogError(
            "You attempted to create a logger instance with remote logging enabled, but no project "
            "identifier "
            "was set.");
    } else if (isUploaded) {
        platform.Add<RemoteLogger>(loggerOptions.remoteLoggerOptions, identity, *output,
                                   platform.File("logs.json"), events, networking);
    }
    auto& telemetry = platform.Add<PlatformTelemetry>(
        telemetryOptions, identity, type, platform.File("metrics.json"), events, networking, logger);
    networking.MeasureWith(telemetry.Metrics());
}

void VuderazPlatformBuilder::AddOthers(VuderazPlatform& platform) const {
    for (const auto& [place, join] : others) {
        try {
            join(platform);
        } catch (const std::exception& error) {
            if (place <= lastNeededPlace) throw;
            platform.Get<PlatformLogger>().LogError("[Platform] {0} was left out: {1}", place, error.what());
        }
    }
}

}  // namespace Vuderaz::Platform
