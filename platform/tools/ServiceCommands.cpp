#include "platform/tools/ServiceCommands.h"

#include <algorithm>
#include <thread>
#include <utility>

#include "engine/frame/Runtime.h"
#include "platform/audiences/AudienceOptions.h"
#include "platform/clans/ClansOptions.h"
#include "platform/configuration/ABTestOptions.h"
#include "platform/configuration/ConfigurationOptions.h"
#include "platform/configuration/RemoteConfigOptions.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/friends/FriendsOptions.h"

namespace Vuderaz::Platform {

using Engine::Json;

// Each stands beside its service, and adds nothing where the platform has none.
void AddAnalyticsCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddAudienceCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddClanCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddCloudSaveCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddConfigurationCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddConsentCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddCrashReportCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddDeepLinkCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddDeviceCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddFriendsCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddLeaderboardCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddMeasuringCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddMetagameCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddNotificationCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddSignInCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddNetworkingCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddTextCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddTimeCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddUserReportCommands(ServiceCommands& commands, VuderazPlatform& platform);

void AddServicesToTry(VuderazPlatformBuilder& builder) {
    builder.WithUserReport()
        .WithLeaderboards()
        .WithFriends({})
        .WithClans({})
        .WithConfiguration({.disableFetchOnInit = true, .enableLocalFallbackConfigs = true})
        .WithRemoteConfig({})
        .WithABTest({})
        .WithLiveOps({.gameId = 1, .apiToken = "local"})
        .WithAudience({});
}

ServiceCommands::ServiceCommands(VuderazPlatform& platform) {
    for (const auto add :
         {AddAnalyticsCommands, AddAudienceCommands, AddClanCommands, AddCloudSaveCommands,
          AddConfigurationCommands, AddDeepLinkCommands, AddDeviceCommands, AddMeasuringCommands,
          AddFriendsCommands, AddLeaderboardCommands, AddMetagameCommands, AddNotificationCommands,
          AddSignInCommands, AddNetworkingCommands, AddTextCommands, AddTimeCommands, AddUserReportCommands,
          AddConsentCommands, AddCrashReportCommands})
        add(*this, platform);
}

void ServiceCommands::Add(const std::string& service, std::vector<Operation> operations) {
    services[service] = std::move(operations);
}

void ServiceCommands::AddTo(Engine::Drive& drive, std::function<VuderazPlatform&()> platform, More more) {
    drive.Add("service NAME OPERATION ...", "what a service of the platform does; alone, a list of them all",
              [platform = std::move(platform), more, &drive](const Words& words) {
                  ServiceCommands commands(platform());
                  if (more) more(commands, platform());
                  return commands.Run(words, drive);
              });
}

Json ServiceCommands::Run(const Words& words, Engine::Drive& drive) const {
    if (words.Count() == 0) {
        Json all = Json::object();
        for (const auto& [name, operations] : services) {
            for (const Operation& operation : operations) all[name].push_back(operation.usage);
        }
        return all;
    }
    const auto service = services.find(words.Text(0));
    if (service == services.end()) throw std::invalid_argument("There is no service " + words.Text(0));
    const std::string& wanted = words.Text(1);
    const auto operation = std::ranges::find_if(service->second, [&](const Operation& known) {
        return known.usage.substr(0, known.usage.find(' ')) == wanted;
    });
    if (operation == service->second.end()) throw std::invalid_argument("It can't do that: " + wanted);

    const Outcome outcome = operation->run(Words(words.Count() > 2 ? words.Rest(2) : ""));
    // Servers take their time, however fast the game runs.
    for (int i = 0; !outcome.IsDone() && i < 3'000; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        drive.Game().RunFrame();
    }
    if (!outcome.IsDone()) throw std::runtime_error("Nobody answered");
    const Result<Json> result = outcome.Get();
    if (!result) throw std::runtime_error(Engine::Describe(result.error()));
    return result->is_object() ? *result : Json{{"result", *result}};
}

}  // namespace Vuderaz::Platform
