/*
 * Names the route that fetches OffersData and the one that confirms a display with a SingleString.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class OffersData;
class SingleString;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct OfferRoutes {
    static constexpr Route<Empty, protos::OffersData> Get{"offer.get"};
    static constexpr Route<protos::SingleString, Empty> ConfirmDisplay{"offer.confirmDisplay"};
};

}  // namespace Rivoze::Server::Routes
