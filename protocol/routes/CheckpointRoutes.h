/*
 * Pairs UpdateCheckpointRequest with UpdateCheckpointResponse under a single route, which goes
 * under the checkpointCheats prefix.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class UpdateCheckpointRequest;
class UpdateCheckpointResponse;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct CheckpointRoutes {
    static constexpr Route<protos::UpdateCheckpointRequest, protos::UpdateCheckpointResponse> Update{
        "checkpointCheats.update"};
};

}  // namespace Rivoze::Server::Routes
