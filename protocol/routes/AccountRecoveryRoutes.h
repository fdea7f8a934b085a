/*
 * Ties the route's name to its request message; the answer is Empty, so it brings no data back.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class ImpersonateUserRequest;
}

namespace Rivoze::Server::Routes {

struct AccountRecoveryRoutes {
    static constexpr Route<protos::ImpersonateUserRequest, Empty> ImpersonateUser{
        "accountRecoveryCheats.impersonateUser"};
};

}  // namespace Rivoze::Server::Routes
