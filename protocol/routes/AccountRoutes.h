/*
 * Names two deletion routes: one sends no data, the other a SingleString, and both are answered
 * with Empty.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class SingleString;
}

namespace Rivoze::Server::Routes {

struct AccountRoutes {
    static constexpr Route<Empty, Empty> Delete{"account.delete"};

    static constexpr Route<protos::SingleString, Empty> DeleteCheats{"accountCheats.delete"};
};

}  // namespace Rivoze::Server::Routes
