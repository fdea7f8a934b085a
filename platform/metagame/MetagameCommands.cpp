/*
 * Registers the "metagame" commands, which show and steer the connection to the game server and
 * fetch configurations by name. The handlers hold a bare pointer to the connection or a reference
 * to the platform, so both must outlive the registered commands. Settings are written straight
 * into the connection, which reads them when it next opens a line.
 */
#include "engine/storage/Files.h"
#include "platform/core/FilePersistency.h"
#include "platform/metagame/BrannockLog.h"
#include "platform/metagame/MetagameConnection.h"
#include "platform/metagame/hooks/MetagameConfiguration.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {
namespace {

// Asks the server first and fills the gaps from the cache. The names are taken by value because
// they are needed again after the wait; the platform is only referred to and has to outlast it.
Engine::Task<Result<Engine::Json>> FetchConfigurations(const VuderazPlatform& platform,
                                                       std::vector<std::string> names) {
    const MetagameConfiguration configuration(
        platform.Get<MetagameConnection>(), platform.Identity(), platform.File("game-configuration").Path(),
        std::make_shared<HookPool>(HookSerializer::Kind::JSON), platform.Get<PlatformLogger>());
    const Configuration::GetScopesResponse response = co_await configuration.GetScopes(names, {});
    Engine::Json documents = Engine::Json::object();
    for (const auto& scope : response.scopes) documents[scope.scopeName] = *scope.rawScope;
    // Without a server, the last ones that came.
    for (const std::string& name : names) {
        // The server's document wins over the kept one. `kept` can be empty on two levels, so both
        // are tested before it is dereferenced twice.
        const auto kept = configuration.GetCachedConfig<Engine::Json>(name);
        if (!documents.contains(name) && kept && *kept) documents[name] = **kept;
    }
    // An error is told only if no document was found at all. Of two names, one found and one
    // failed, the result holds the one and doesn't mention the other.
    if (documents.empty() && !response.errors.empty())
        co_return Engine::MakeError(response.errors.front().message);
    co_return documents;
}

}  // namespace

void AddMetagameCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    // A platform without a connection gets none of these commands.
    auto* connection = platform.Find<MetagameConnection>();
    if (!connection) return;
    const auto status = [=](const Words&) {
        const Brannock::Address& server = connection->Server();
        return Told(Engine::Json{{"isConnected", connection->IsConnected()},
                                 {"quality", connection->Quality()},
                                 {"host", server.host},
                                 {"port", server.port}});
    };
    commands.Add(
        "metagame",
        {{"status", status},
         {"reconnect", [=](const Words&) { return Told(connection->Reconnect()); }},
         {"disconnect",
          [=](const Words&) {
              // Asked before hanging up, since the reply is about what was there until now.
              // `Disconnect` runs either way, so it also cancels an attempt that is still under
              // way.
              const bool isConnected = connection->IsConnected();
              connection->Disconnect();
              return DoneIf(isConnected, "There was no connection");
          }},
         // From the next connection on, as are all that follow.
         {"delay LATENCY VARIANCE",
          [=](const Words& words) {
              // In seconds: "delay 0.1 0.05" holds each answer back for at least 100 ms, and up to
              // 50 ms more by chance.
              connection->delay = {static_cast<float>(words.Number(0)), static_cast<float>(words.Number(1))};
              return Done();
          }},
         {"plain YES-OR-NO",
          [=](const Words& words) {
              connection->Server().isPlain = words.OneOf(0, {"no", "yes"}) == 1;
              return Done();
          }},
         {"pin CERTIFICATE-FILE",
          [=](const Words& words) {
              const std::string text = Engine::ReadWholeFile(words.Text(0)).value_or("");
              return DoneIf(connection->Server().pinnedKeys.Add(text), "This is no certificate");
          }},
         {"log [LEVEL]",
          [](const Words& words) {
              // Without a level it only tells the present one; with one, the reply is read back
              // from where it was stored.
              if (words.Count() > 0) Brannock::SetLogLevel(words.Named<Brannock::BrannockLogLevel>(0));
              return Told(Engine::Json(Engine::NameOf(Brannock::LogLevel())));
          }},
         {"configuration NAME ...",
          [&platform](const Words& words) {
              std::vector<std::string> names;
              for (std::size_t i = 0; i < words.Count(); ++i) names.push_back(words.Text(i));
              return FetchConfigurations(platform, std::move(names));
          }},
         {"unpin", [=](const Words&) {
              // Only the keys go; `isSkipped` stays as it is.
              connection->Server().pinnedKeys.Clear();
              return Done();
          }}});
}

}  // namespace Vuderaz::Platform
