#include "localization/Localization.h"
#include "localization/time/SafeDateTime.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/networking/IPlatformNetworking.h"
#include "platform/tools/ServiceCommands.h"

// What stands below the platform's services, for whoever wants to see it work.
namespace Vuderaz::Platform {

using Words = ServiceCommands::Words;

void AddNetworkingCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    auto& networking = platform.Get<IPlatformNetworking>();
    commands.Add("device", {{"describe", [&platform](const Words&) {
                                 return Told(Engine::Json(ToString(platform.Get<IPlatformDeviceInfo>())));
                             }}});
    commands.Add(
        "headers",
        {{"list",
          [&](const Words&) { return Told(Engine::DataWriter().Write(networking.GetPlatformHeaders())); }},
         {"set NAME VALUE",
          [&](const Words& words) {
              networking.SetPlatformHeader(words.Text(0), words.Rest(1));
              return Done();
          }},
         {"remove NAME", [&](const Words& words) {
              networking.RemovePlatformHeader(words.Text(0));
              return Done();
          }}});
}

void AddTextCommands(ServiceCommands& commands, VuderazPlatform&) {
    using Localization::Localization;
    commands.Add("texts",
                 {{"get KEY",
                   [](const Words& words) {
                       const std::string* text = Localization::Instance().TryGetRawValue(words.Text(0));
                       return Told(text ? Engine::Json(*text) : Engine::Json());
                   }},
                  {"set KEY TEXT", [](const Words& words) {
                       return Told(Engine::Json{
                           {"ok", Localization::Instance().TrySetRawValue(words.Text(0), words.Rest(1))}});
                   }}});
}

void AddTimeCommands(ServiceCommands& commands, VuderazPlatform&) {
    using Services::SafeDateTime;
    commands.Add("time", {{"get",
                           [](const Words&) {
                               return Told(Engine::Json{{"utc", Engine::ToIsoText(SafeDateTime::UtcNow())},
                                                        {"isTrusted", SafeDateTime::Instance().Validated()}});
                           }},
                          {"ask",
                           [](const Words&) {
                               SafeDateTime::Instance().SyncClock();
                               return Done();
                           }},
                          {"forget", [](const Words&) {
                               SafeDateTime::InvalidateCache();
                               return Done();
                           }}});
}

}  // namespace Vuderaz::Platform
