/*
 * Names one cheat route that neither sends nor returns data.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace Rivoze::Server::Routes {

struct FtueRoutes {
    static constexpr Route<Empty, Empty> SkipAll{"ftueCheats.skipAll"};
};

}  // namespace Rivoze::Server::Routes
