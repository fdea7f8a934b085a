/*
 * Adds console commands for the configuration manager, the remote configuration and the A/B tests,
 * a group for each one that the platform has. The handlers keep pointers to these services, so the
 * services must outlive the commands. Calls that return a result pass through Told or Mapped,
 * while those that return nothing are followed by Done. UpdateNow and CopyAll cover the two
 * commands that need more: one turns events into a single result, the other treats an empty copy
 * as a failure.
 */
#include "platform/configuration/ABTests.h"
#include "platform/configuration/ConfigurationCopies.h"
#include "platform/configuration/ConfigurationManager.h"
#include "platform/configuration/RemoteConfig.h"
#include "platform/configuration/TestSerializers.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {
namespace {

using namespace Configuration;
using Engine::Json;

// Starts at from because some commands have other words first: "fetch-from SOURCE a b" passes 1
// and gets a and b.
std::vector<std::string> ScopesIn(const Words& words, std::size_t from) {
    std::vector<std::string> scopes;
    for (std::size_t i = from; i < words.Count(); ++i) scopes.push_back(words.Text(i));
    return scopes;
}

// Each scope becomes a member under its name, with the source it came from next to its document.
// It follows rawScope without a check, so that must be set.
Json AsJson(const ConfigurationManager::Scopes& scopes) {
    Json json = Json::object();
    for (const auto& [name, scope] : scopes)
        json[name] = {{"source", Engine::NameOf(scope.configSource)}, {"document", *scope.rawScope}};
    return json;
}

ServiceCommands::Outcome UpdateNow(RemoteConfig& config) {
    // The handlers hold copies of this completion, which outlive the function; whichever event
    // comes first decides the outcome.
    const Engine::Completion<Result<Json>> done;
    config.DownloadFinished.Subscribe([done] { done.TrySet(Json{{"ok", true}}); });
    config.DownloadFailed.Subscribe(
        [done](const std::string& error) { done.TrySet(Engine::MakeError(error)); });
    // Comes after both subscriptions, so that an update that ends at once isn't missed.
    config.ForceUpdate();
    return done.Task();
}

// The folder is taken by value, as the coroutine still needs it after the caller's word may be
// gone. The networking is only referred to and must live until the copy is done.
ServiceCommands::Outcome CopyAll(IPlatformNetworking& networking, std::string folder) {
    const Result<std::vector<std::string>> copied =
        co_await CopyConfigurations(networking, ConfigurationManagerSettings::Load(), folder);
    if (!copied) co_return copied.error();
    // The copying itself worked, but an empty list would look like success, so it becomes an error
    // that says where the files belong.
    if (copied->empty()) {
        co_return Engine::MakeError(
            "The service has none that the game wants: they lie as configuration/NAME.json in the servers' "
            "folder");
    }
    co_return Json{{"copied", *copied}};
}

}  // namespace

void AddConfigurationCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    if (auto* manager = platform.Find<ConfigurationManager>()) {
        commands.Add(
            "configuration",
            {{"fetch SCOPE ...",
              [=](const Words& words) { return Mapped(manager->FetchScopes(ScopesIn(words, 0)), AsJson); }},
             {"fetch-from SOURCE SCOPE ...",
              [=](const Words& words) {
                  // SOURCE is the first word, so the scopes start at the second.
                  const auto source = words.Named<ConfigSource>(0);
                  return Mapped(manager->FetchScopes(ScopesIn(words, 1), source), AsJson);
              }},
             {"update SCOPE ...",
              [=](const Words& words) {
                  return Mapped(manager->FetchFromRemote(ScopesIn(words, 0)), AsJson);
              }},
             {"get SCOPE", [=](const Words& words) { return Told(manager->Get<Json>(words.Text(0))); }},
             {"copy DIR",
              [&platform](const Words& words) {
                  // Takes the platform by reference and looks up the networking when the command
                  // runs. The copy doesn't use the manager, yet it is offered only where there is
                  // one.
                  return CopyAll(platform.Get<IPlatformNetworking>(), words.Text(0));
              }},
             {"clean", [=](const Words&) {
                  manager->CleanDiskCache();
                  return Done();
              }}});
    }
    if (auto* config = platform.Find<RemoteConfig>()) {
        commands.Add(
            "remote-config",
            {{"update", [=](const Words&) { return UpdateNow(*config); }},
             {"text", [=](const Words&) { return Told(Json(config->DebugRemoteConfigData())); }},
             {"debug-configs",
              [=](const Words&) { return Told(Engine::DataWriter().Write(config->DebugConfigs())); }},
             {"debug-config NUMBER",
              [=](const Words& words) {
                  // NUMBER counts from 0: with three known configurations, 0 to 2 can be chosen.
                  const auto& known = config->DebugConfigs();
                  config->SetDebugRemoteConfigData(
                      known[words.Int(0, 0, static_cast<int>(known.size()) - 1)]);
                  return Done();
              }},
             {"debug-text [TEXT]",
              [=](const Words& words) {
                  // Without a text the debug data is set to an empty string. Rest takes all the
                  // words, so a text may contain spaces.
                  config->SetDebugRemoteConfigData(words.Count() ? words.Rest(0) : "");
                  return Done();
              }},
             {"get MEMBER", [=](const Words& words) { return Told(config->Get<Json>(words.Text(0))); }}});
    }
    if (auto* tests = platform.Find<ABTests>()) {
        commands.Add(
            "ab-tests",
            {{"list", [=](const Words&) { return Told(Engine::DataWriter().Write(tests->GetTests())); }},
             {"known",
              [=](const Words&) {
                  DefaultSerializer* known = tests->LocalTestSerializer();
                  // Where the game has its own serializer the list is empty, and the hash is that
                  // of an empty list rather than of the player's tests.
                  const Tests all = known ? known->Load() : Tests();
                  return Told(
                      {{"tests", Engine::DataWriter().Write(all)}, {"hash", CalculateTestsHash(all)}});
              }},
             // They are kept in a second place from now on, and the log tells how.
             {"watch",
              [=](const Words&) {
                  // Must be set before ConfigUpdated, whose saving then reaches the second place
                  // as well. With a serializer of the game's own, only the update runs.
                  if (DefaultSerializer* known = tests->LocalTestSerializer())
                      known->remoteTestSerializer = std::make_shared<DebugSerializer>();
                  tests->ConfigUpdated();
                  return Done();
              }},
             {"disable-new",
              [=](const Words&) {
                  // Touches no test by itself: it takes effect when a later update brings tests
                  // that aren't known yet.
                  tests->DisableNewTests();
                  return Done();
              }},
             {"enable-new",
              [=](const Words&) {
                  // Tests that were refused in the meantime are in the known list by now, so they
                  // don't count as new again.
                  tests->ResetDisableNewTests();
                  return Done();
              }},
             {"disable NAME", [=](const Words& words) {
                  // The name isn't checked against the configuration; an unknown one is added to
                  // the known tests with version -1.
                  tests->DisableSpecificTest(words.Text(0));
                  return Done();
              }}});
    }
}

}  // namespace Vuderaz::Platform
