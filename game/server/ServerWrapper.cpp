#include "game/server/ServerWrapper.h"

#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "game/state/ThisPlayer.h"
#include "platform/core/PlatformIdentity.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/authenticate_response.pb.h"
#include "protocol/routes/AuthenticationRoutes.h"

namespace Game {

using Rivoze::Server::Routes::AuthenticationRoutes;
using Rivoze::Server::Routes::ServerRoute;
using Vuderaz::Platform::MetagameServerError;

void ServerWrapper::ConnectThrough(MetagameConnection& newConnection,
                                   std::shared_ptr<const Vuderaz::Platform::PlatformIdentity> newPlayer) {
    connection = newConnection;
    player = std::move(newPlayer);
    isOpen = false;
    newConnection.OnDisconnected.Subscribe(Engine::Handle(*this), [this](const Engine::Exception&) {
        isOpen = false;
        disconnected();
    });
    newConnection.queued.OnRequestsHeld.Subscribe(
        Engine::Handle(*this), [this](const Engine::Exception& error) {
            Judge(Rivoze::Server::Routes::ServerRoute("a queued request"), error, maxAttempts,
                  Refusal::StartsOver);
        });
    newConnection.OnKicked.Subscribe(Engine::Handle(*this), [this] {
        isReplaced = true;
        replaced();
    });
    for (const auto& listen : listeners) listen(newConnection);
}

Engine::Task<Engine::Result<>> ServerWrapper::Insist(ServerRoute route,
                                                     std::shared_ptr<const google::protobuf::Message> request,
                                                     std::shared_ptr<google::protobuf::Message> answer,
                                                     Refusal refusal) {
    const bool isAuthentication =
        route.GetMetagameRoute() == AuthenticationRoutes::Authenticate.GetMetagameRoute();
    if (!Instance().isOpen && !isAuthentication) co_return Drop(route);
    const Engine::Cancellation leaves = ThisPlayer::Leaves();
    for (int attempt = 1;; ++attempt) {
        if (!Instance().connection) co_return Drop(route);
        const Engine::Result<> ended = co_await Instance().connection->Request(route, *request, answer);
        leaves.ThrowIfRequested();
        if (ended || !Instance().Judge(route, ended.error(), attempt, refusal)) co_return ended;
        // The server may have forgotten who asks.
        if (isAuthentication) continue;
        const Engine::Result<> known = co_await Authenticate();
        if (!known) co_return ended;
    }
}

Engine::Task<> ServerWrapper::SendQueued() {
    const Engine::Cancellation leaves = ThisPlayer::Leaves();
    co_await connection->queued.ResumeRequests();
    leaves.ThrowIfRequested();
}

Engine::Task<Engine::Result<>> ServerWrapper::Authenticate() {
    const Vuderaz::Platform::PlatformIdentity& player = *Instance().player;
    const auto who = std::make_shared<protos::AuthenticateArgs>();
    who->set_id(player.accountId);
    who->set_security_token(player.securityToken);
    who->set_additional_args(Engine::Json({{"TenantID", player.TenantId()}}).dump());
    return Insist(AuthenticationRoutes::Authenticate, who, std::make_shared<protos::AuthenticateResponse>(),
                  Refusal::StartsOver);
}

Engine::Exception ServerWrapper::Drop(const ServerRoute& route) {
    Engine::Breadcrumb("ServerCall: Connection error, not making server call");
    return Engine::MakeError<MetagameServerError>(
        MetagameServerError::internal,
        Engine::Format("There is no connection for {0}", route.GetMetagameRoute()));
}

bool ServerWrapper::Judge(const ServerRoute& route, const Engine::Exception& error, int attempt,
                          Refusal refusal) {
    using Kind = MetagameServerError::Kind;
    const auto* failure = Engine::ErrorAs<MetagameServerError>(error);
    const Kind kind = failure ? failure->Cause() : Kind::Internal;
    // Everything under way fails with a connection. Whoever looks after that hears of it next.
    if (kind == Kind::Lost) return false;
    Engine::LogError(Engine::Format("Error Communicating with Server \nRoute: {0} \nAttempt '{1}' - {2}",
                                    route.GetMetagameRoute(), attempt, Engine::Describe(error)));
    switch (kind) {
        case Kind::Maintenance: SetStatus(ServerStatus::ErrInMaintenance); return false;
        case Kind::TooOld: SetStatus(ServerStatus::ErrRequireForceUpdate); return false;
        case Kind::Accident:
            if (attempt < maxAttempts) return true;
            [[fallthrough]];
        case Kind::Refused:
            if (refusal == Refusal::StartsOver) StartOver();
            return false;
        default: StartOver(); return false;
    }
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
