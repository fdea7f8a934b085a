#include "game/cheats/ServerDebugInitializer.h"

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/scene/World.h"
#include "game/platform/GamePlatform.h"
#include "game/server/ServerWrapper.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/metagame/MetagameConnection.h"

namespace Game {
namespace {

using Vuderaz::Platform::MetagameConnection;
using Vuderaz::Platform::Account::AuthenticationStatus;
using Vuderaz::Platform::Account::PlatformAccountManager;

MetagameConnection& Connection() { return GamePlatform::Current().Services().Get<MetagameConnection>(); }

bool IsSignedIn() {
    return GamePlatform::Current().Services().Get<PlatformAccountManager>().Status() ==
           AuthenticationStatus::Authenticated;
}

std::string Reason(const Engine::Exception& error) {
    return error ? Engine::Describe(error) : "no error message";
}

std::string Step(bool isDone, const char* text) { return std::string(isDone ? "✓  " : "–  ") + text; }

}  // namespace

void ServerDebugInitializer::FirstFrame() {
    const Engine::Handle<ServerDebugInitializer> self(this);
    MetagameConnection& connection = Connection();
    connection.OnConnected.Subscribe(self, [this] { OnConnected(); });
    connection.OnReconnected.Subscribe(self, [this] { OnReconnected(); });
    connection.OnFailedToConnect.Subscribe(
        self, [this](const Engine::Exception& error) { OnConnectionFailed(error); });
    connection.OnDisconnected.Subscribe(self,
                                        [this](const Engine::Exception& error) { OnDisconnected(error); });
    connection.OnKicked.Subscribe(self, [this] { OnKicked(); });
    ServerWrapper::Instance().OnServerStatusChange.Subscribe(self, [this](ServerStatus now) {
        if (now == ServerStatus::Connected) Tell("PLAYER AUTHENTICATED IN METAGAME");
    });
    if (IsSignedIn()) Tell("PLAYER AUTHENTICATED IN PLATFORM");

    const GameEnvironment& environment = GamePlatform::Current().Environment();
    const Brannock::Address& server = connection.Server();
    facts->SetText(Engine::Format("Environment: {0}\nStack: {1}\nHost: {2}\nPort: {3}",
                                  Engine::NameOf(environment.platformEnvironment), environment.metagameStack,
                                  server.host, server.port));
}

void ServerDebugInitializer::EveryFrame() {
    const ServerStatus now = ServerWrapper::Instance().Status();
    const bool isConnected = Connection().IsConnected();
    lamp->SetColor(now == ServerStatus::Connected ? good : bad);
    status->SetText(std::string(Engine::NameOf(now)));
    steps->SetText(Step(true, "Platform built") + '\n' + Step(IsSignedIn(), "Signed in to the platform") +
                   '\n' + Step(isConnected, "Game server reached") + '\n' +
                   Step(now == ServerStatus::Connected, "Signed in to the game"));
}

void ServerDebugInitializer::OnConnected() { Tell("Metagame Client Connected! Attempt to Login client..."); }

void ServerDebugInitializer::OnReconnected() {
    Tell("Metagame Client Reconnected!");
    OnConnected();
}

void ServerDebugInitializer::OnConnectionFailed(const Engine::Exception& error) {
    Tell("Metagame Client Connection Failed! Error: " + Reason(error), true);
}

void ServerDebugInitializer::OnDisconnected(const Engine::Exception& error) {
    Tell("Metagame Client Disconnected! Error: " + Reason(error), true);
}

void ServerDebugInitializer::OnKicked() { Tell("Player Kicked!", true); }

void ServerDebugInitializer::Tell(const std::string& text, bool isFault) {
    isFault ? Engine::LogWarning(text) : Engine::Log(text);
    constexpr std::size_t most = 9, clock = 11, digits = 8;
    const std::string time = Engine::ToIsoText(Engine::Clock::Current().UtcNow()).substr(clock, digits);
    lines.push_back(time + "  " + text);
    if (lines.size() > most) lines.erase(lines.begin());
    std::string all;
    for (const std::string& line : lines) all += line + '\n';
    log->SetText(all);
}

void ServerDebugInitializer::GoHome() { Engine::World::Current().LoadScene("BusinessScene"); }

}  // namespace Game
