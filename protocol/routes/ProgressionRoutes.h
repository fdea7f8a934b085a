/*
 * Names the single route that reads a Progression; it sends no data.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class Progression;
}

namespace Rivoze::Server::Routes {

struct ProgressionRoutes {
    static constexpr Route<Empty, protos::Progression> Get{"progression.get"};
};

}  // namespace Rivoze::Server::Routes
