#include "game/server/ServerWrapper.h"

#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/core/Text.h"
#include "platform/core/PlatformIdentity.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/authenticate_response.pb.h"
#include "protocol/routes/AuthenticationRoutes.h"

namespace Game {

using Rivoze::Server::Routes::AuthenticationRoutes;
using Rivoze::Server::Routes::ServerRoute;
using Vuderaz::Platform::MetagameServerError;

Engine::Task<Engine::Result<>> ServerWrapper::Authenticate() {
    const Vuderaz::Platform::PlatformIdentity& player = *Instance().player;
    protos::AuthenticateArgs who;
    who.set_id(player.accountId);
    who.set_security_token(player.securityToken);
    who.set_additional_args(Engine::Json({{"TenantID", player.TenantId()}}).dump());
    const auto asking = Insist(AuthenticationRoutes::Authenticate, std::move(who), Refusal::StartsOver);
    const auto answer = co_await asking;
    co_return answer ? Engine::Result<>() : Engine::Result<>(answer.error());
}

bool ServerWrapper::IsAuthentication(const ServerRoute& route) {
    return route.GetMetagameRoute() == AuthenticationRoutes::Authenticate.GetMetagameRoute();
}

Engine::Exception ServerWrapper::Drop(const ServerRoute& route) {
    Engine::Breadcrumb("ServerCall: Connection error, not making server call");
    return Engine::MakeError<MetagameServerError>(
        MetagameServerError::internal,
        Engine::Format("There is no connection for {0}", route.GetMetagameRoute()));
}

bool ServerWrapper::Judge(const ServerRoute& route, const Engine::Exception& error, int attempt,
                          Refusal refusal) {
    const auto* failure = Engine::ErrorAs<MetagameServerError>(error);
    const std::string code = failure ? failure->Code() : "";
    // Everything under way fails with a connection. Whoever looks after that hears of it next.
    if (code == MetagameServerError::reset) return false;
    Engine::LogError(Engine::Format("Error Communicating with Server \nRoute: {0} \nAttempt '{1}' - {2} {3}",
                                    route.GetMetagameRoute(), attempt, code, Engine::Describe(error)));

    const bool isServers = code == "NUR-500" || code == "NUR-000";
    const std::string reason = isServers ? Engine::ToLower(failure->what()) : "";
    if (reason == "error: servers under maintenance") {
        SetStatus(ServerStatus::ErrInMaintenance);
        return false;
    }
    if (reason == "error: upgrade required") {
        SetStatus(ServerStatus::ErrRequireForceUpdate);
        return false;
    }
    const bool isHopeless =
        code == "NUR-400" || code == MetagameServerError::internal || reason == "error: unauthorized";
    if (!isHopeless && attempt < maxAttempts) return true;
    const bool isRefusal = code == "NUR-400" || !isHopeless;
    if (!isRefusal || refusal == Refusal::StartsOver) StartOver();
    return false;
}

void ServerWrapper::StartOver() {
    isOpen = false;
    if (connection) connection->Disconnect();
}

void ServerWrapper::SetStatus(ServerStatus newStatus) {
    if (newStatus == status) return;
    status = newStatus;
    OnServerStatusChange(status);
}

}  // namespace Game
