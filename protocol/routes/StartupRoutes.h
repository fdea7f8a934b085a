/*
 * Pairs StartupRequest with StartupResponse under a single route, so both directions carry data.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class StartupRequest;
class StartupResponse;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct StartupRoutes {
    static constexpr Route<protos::StartupRequest, protos::StartupResponse> Start{"startup.start"};
};

}  // namespace Rivoze::Server::Routes
