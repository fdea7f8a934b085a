#include <cstdlib>

#include "engine/core/Journal.h"
#include "localization/Localization.h"
#include "localization/time/SafeDateTime.h"
#include "platform/accounts/IdentificationComparison.h"
#include "platform/core/JsonFileUtils.h"
#include "platform/core/PlatformEnvironmentEvaluator.h"
#include "platform/core/device/BuildInfo.h"
#include "platform/core/device/DeviceParameters.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/device/TrackingTransparency.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/networking/IPlatformNetworking.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/core/telemetry/PlatformTelemetry.h"
#include "platform/tools/ServiceCommands.h"

// What stands below the platform's services, for whoever wants to see it work.
namespace Vuderaz::Platform {

void AddNetworkingCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    auto& networking = platform.Get<IPlatformNetworking>();
    const auto& device = platform.Get<IPlatformDeviceInfo>();
    commands.Add("device",
                 {{"describe", [&](const Words&) { return Told(Engine::Json(ToString(device))); }},
                  {"parameters",
                   [&](const Words&) { return Told(Engine::DataWriter().Write(DeviceParameters(device))); }},
                  {"read-wrapped FILE", [](const Words& words) {
                       const auto json = JsonFileUtils::TryLoadFromAllSources<Engine::Json>(words.Text(0));
                       return Told(json.value_or(Engine::Json()));
                   }}});
    commands.Add("headers", {{"list",
                              [&](const Words&) {
                                  TextMap headers = networking.GetPlatformHeaders();
                                  headers.Remove(PlatformServiceHosts::PlayerTokenHeader);
                                  return Told(Engine::DataWriter().Write(headers));
                              }},
                             {"set NAME VALUE",
                              [&](const Words& words) {
                                  networking.SetPlatformHeader(words.Text(0), words.Rest(1));
                                  return Done();
                              }},
                             {"remove NAME", [&](const Words& words) {
                                  const bool isSent = networking.GetPlatformHeaders().Contains(words.Text(0));
                                  networking.RemovePlatformHeader(words.Text(0));
                                  return DoneIf(isSent, "No header is called " + words.Text(0));
                              }}});
}

void AddDeviceCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    auto& tracking = platform.Get<TrackingTransparency>();
    commands.Add("tracking", {{"describe",
                               [&](const Words&) {
                                   return Told(Engine::Json{{"status", Engine::NameOf(tracking.Status())},
                                                            {"advertisementId", tracking.AdvertisementId()}});
                               }},
                              {"ask", [&](const Words&) {
                                   tracking.ShowPopup();
                                   return Done();
                               }}});
    commands.Add("identification",
                 {{"compare", [&platform](const Words&) {
                       IdentificationComparison comparison(platform.Get<PlatformTelemetry>().Metrics());
                       const auto facts = IdentificationFacts::Of(platform.Get<PlatformIdentification>());
                       // There is no other one yet.
                       return Told(Engine::DataWriter().Write(comparison.CheckFieldMismatch(facts, {})));
                   }}});
    commands.Add("build",
                 {{"describe", [](const Words&) {
                       const BuildInfo info = BuildInfo::Load();
                       const LastRun& last = LastRun::Instance();
                       const PlatformEnvironmentEvaluator kind{.isDevelopment = info.isDevelopment,
                                                               .isRetailBuild = info.isRetail};
                       return Told(Engine::Json{{"info", ToString(info)},
                                                {"environment", Engine::NameOf(kind.DetermineEnvironment())},
                                                {"lastRunBuildNumber", last.BuildNumber()},
                                                {"hasBuildNumberChanged", last.HasBuildNumberChanged()}});
                   }}});
}

void AddMeasuringCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    commands.Add("log", {{"write LEVEL TEXT", [&logger = platform.Get<PlatformLogger>()](const Words& words) {
                              logger.Log(words.Named<PlatformLogLevel>(0), words.Rest(1));
                              return Done();
                          }}});
    auto& telemetry = platform.Get<PlatformTelemetry>();
    commands.Add("telemetry", {{"count NAME AMOUNT",
                                [&](const Words& words) {
                                    telemetry.Metrics().CreateCounter(words.Text(0)).Add(words.Int(1));
                                    return Done();
                                }},
                               {"list",
                                [&](const Words&) {
                                    Engine::Json names = Engine::Json::array();
                                    for (const Counter* counter : telemetry.Metrics().GetCounterList())
                                        names.push_back(counter->Name());
                                    return Told(std::move(names));
                                }},
                               {"sample PART",
                                [&](const Words& words) {
                                    telemetry.UpdateSamplingRate(words.Number(0));
                                    return Told(Engine::Json{{"isEnabled", telemetry.IsEnabled()}});
                                }},
                               {"interval MILLISECONDS", [&](const Words& words) {
                                    telemetry.SetFlushInterval(std::chrono::milliseconds(words.Int(0)));
                                    return Done();
                                }}});
}

namespace {

// For translators, who look for where a text is written.
struct KeyFormatter : Localization::StringFormatter {
    std::string FormatTokens(std::string_view key, const std::string&, const std::string&, const std::string&,
                             Tokens) const override {
        return std::string(key);
    }
};

Engine::Task<Result<Engine::Json>> DownloadTexts() {
    const Localization::LocalizationStatus status =
        co_await Localization::Localization::DownloadFromRemoteAssets(
            {.apiUrl = "https://localization.loopride.example", .projectName = "loopride"});
    co_return Engine::Json(Engine::NameOf(status));
}

ServiceCommands::Outcome AskForTime() {
    using Services::SafeDateTime;
    SafeDateTime::Instance().SyncClock();
    constexpr double longestSeconds = 3;
    const Engine::Task<bool> asking =
        Engine::WaitForOthers([] { return SafeDateTime::Instance().Validated(); }, longestSeconds);
    const bool isTold = co_await asking;
    if (!isTold) co_return Engine::MakeError("Nobody told the time");
    co_return Engine::Json{{"ok", true}};
}

}  // namespace

// Beside the game's other files, "crash-report.txt" has all of this.
void AddCrashReportCommands(ServiceCommands& commands, VuderazPlatform&) {
    commands.Add("crash-report", {{"breadcrumb TEXT",
                                   [](const Words& words) {
                                       Engine::Breadcrumb(words.Rest(0));
                                       return Done();
                                   }},
                                  {"error TEXT",
                                   [](const Words& words) {
                                       Engine::LogError(words.Rest(0));
                                       return Done();
                                   }},
                                  {"crash", [](const Words&) -> ServiceCommands::Outcome { std::abort(); }}});
}

void AddTextCommands(ServiceCommands& commands, VuderazPlatform&) {
    using Localization::Localization;
    commands.Add("texts",
                 {{"get KEY",
                   [](const Words& words) {
                       const std::string* text = Localization::Instance().TryGetRawValue(words.Text(0));
                       return Told(text ? Engine::Json(*text) : Engine::Json());
                   }},
                  {"set KEY TEXT",
                   [](const Words& words) {
                       return DoneIf(Localization::Instance().TrySetRawValue(words.Text(0), words.Rest(1)),
                                     "No text has the key " + words.Text(0));
                   }},
                  {"show-keys",
                   [](const Words&) {
                       Localization::Instance().SetStringFormatter(std::make_unique<KeyFormatter>());
                       return Done();
                   }},
                  {"hide-keys",
                   [](const Words&) {
                       Localization::Instance().SetStringFormatter(nullptr);
                       return Done();
                   }},
                  {"download", [](const Words&) { return Told(DownloadTexts()); }}});
}

void AddTimeCommands(ServiceCommands& commands, VuderazPlatform&) {
    using Services::SafeDateTime;
    commands.Add("time", {{"get",
                           [](const Words&) {
                               return Told(Engine::Json{{"utc", Engine::ToIsoText(SafeDateTime::UtcNow())},
                                                        {"isTrusted", SafeDateTime::Instance().Validated()}});
                           }},
                          {"ask", [](const Words&) { return AskForTime(); }},
                          {"forget", [](const Words&) {
                               SafeDateTime::InvalidateCache();
                               return Done();
                           }}});
}

}  // namespace Vuderaz::Platform
