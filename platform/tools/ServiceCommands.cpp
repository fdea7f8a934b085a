#include "platform/tools/ServiceCommands.h"

#include <algorithm>
#include <utility>

#include "platform/audiences/AudienceOptions.h"
#include "platform/clans/ClansOptions.h"
#include "platform/configuration/ABTestOptions.h"
#include "platform/configuration/ConfigurationOptions.h"
#include "platform/configuration/RemoteConfigOptions.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/friends/FriendsOptions.h"
#include "platform/wallet/WalletOptions.h"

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
void AddStoreCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddSignInCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddNetworkingCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddTextCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddTimeCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddUserReportCommands(ServiceCommands& commands, VuderazPlatform& platform);
void AddWalletCommands(ServiceCommands& commands, VuderazPlatform& platform);

void AddServicesToTry(VuderazPlatformBuilder& builder) {
    builder.WithUserReport()
        .WithLeaderboards()
        .WithFriends({})
        .WithWallet({})
        .WithClans({})
        .WithConfiguration({.disableFetchOnInit = true, .enableLocalFallbackConfigs = true})
        .WithRemoteConfig({.debugConfigs = {R"({"tests":{}})", R"({"lives":99})"}})
        .WithABTest({})
        .WithLiveOps({.gameId = 1, .apiToken = "local"})
        .WithAudience({});
}

ServiceCommands::ServiceCommands(VuderazPlatform& platform) {
    for (const auto add :
         {AddAnalyticsCommands,     AddAudienceCommands,    AddClanCommands,     AddCloudSaveCommands,
          AddConfigurationCommands, AddDeepLinkCommands,    AddDeviceCommands,   AddMeasuringCommands,
          AddFriendsCommands,       AddLeaderboardCommands, AddMetagameCommands, AddNotificationCommands,
          AddSignInCommands,        AddNetworkingCommands,  AddTextCommands,     AddTimeCommands,
          AddUserReportCommands,    AddWalletCommands,      AddConsentCommands,  AddCrashReportCommands,
          AddStoreCommands})
        add(*this, platform);
}

void ServiceCommands::Add(const std::string& service, std::vector<Operation> operations) {
    services[service] = std::move(operations);
}

void ServiceCommands::AddTo(Engine::Commands& commands, std::function<VuderazPlatform&()> platform, More more,
                            Servers servers) {
    commands.Add("service NAME OPERATION ...",
                 "what a service of the platform does; alone, a list of them all",
                 [platform = std::move(platform), more, servers](const Words& words) {
                     return Run(platform(), more, servers, words);
                 });
}

Json ServiceCommands::List() const {
    Json all = Json::object();
    for (const auto& [name, operations] : services) {
        for (const Operation& operation : operations) all[name].push_back(operation.usage);
    }
    return all;
}

std::string ServiceCommands::WhatItDoes(const std::string& service) const {
    std::string all = ": service " + service;
    const char* between = " ";
    for (const Operation& operation : services.at(service)) {
        all += between + operation.usage;
        between = " | ";
    }
    return all;
}

ServiceCommands::Outcome ServiceCommands::Begin(const Words& words) const {
    const auto service = services.find(words.Text(0));
    if (service == services.end()) throw std::invalid_argument("There is no service " + words.Text(0));
    const std::string& wanted = words.Text(1);
    const auto operation = std::ranges::find_if(service->second, [&](const Operation& known) {
        return known.usage.substr(0, known.usage.find(' ')) == wanted;
    });
    if (operation == service->second.end())
        throw std::invalid_argument("It can't " + wanted + WhatItDoes(service->first));
    return operation->run(Words(words.Count() > 2 ? words.Rest(2) : ""));
}

Engine::Task<Json> ServiceCommands::Run(VuderazPlatform& platform, More more, Servers servers, Words words) {
    ServiceCommands commands(platform);
    if (more) more(commands, platform);
    if (words.Count() == 0) co_return commands.List();
    try {
        const Outcome answering = commands.Begin(words);
        // Without servers most services wait for an account that never comes.
        const double longestSeconds = servers == Servers::None ? 5 : 30;
        const Engine::Task<bool> waiting =
            Engine::WaitForOthers([answering] { return answering.IsDone(); }, longestSeconds);
        if (const bool hasCome = co_await waiting; !hasCome) {
            throw std::runtime_error(servers == Servers::None
                                         ? "Nobody answered: this game plays without servers"
                                         : "Nobody answered");
        }
        const Result<Json> result = co_await answering;
        if (!result) throw std::runtime_error(Engine::Describe(result.error()));
        co_return result->is_object() ? *result : Json{{"result", *result}};
    } catch (const Words::TooFew& error) {
        throw std::invalid_argument(error.what() + commands.WhatItDoes(words.Text(0)));
    }
}

}  // namespace Vuderaz::Platform
