/*
 * Pairs AuthenticateArgs with AuthenticateResponse under one route, whose name begins with
 * "authenticationHandler" rather than "authentication".
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class AuthenticateArgs;
class AuthenticateResponse;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct AuthenticationRoutes {
    static constexpr Route<protos::AuthenticateArgs, protos::AuthenticateResponse> Authenticate{
        "authenticationHandler.authenticate"};
};

}  // namespace Rivoze::Server::Routes
