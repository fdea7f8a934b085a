#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class BuyItemRequest;
class BuyItemResponse;
class Inventory;
class ShieldResponse;
class UseItemRequest;
class UseItemResponse;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct InventoryRoutes {
    static constexpr Route<Empty, protos::Inventory> Get{"inventory.get"};
    static constexpr Route<protos::BuyItemRequest, protos::BuyItemResponse> Buy{"inventory.buy"};
    static constexpr Route<protos::UseItemRequest, protos::UseItemResponse> Use{"inventory.use"};
    static constexpr Route<Empty, protos::ShieldResponse> AddShield{"inventory.addShield"};

    // Also how the game tells of boosters that it has given by itself.
    static constexpr Route<protos::Inventory, protos::Inventory> SetInventory{"inventoryCheats.setInventory"};
};

}  // namespace Rivoze::Server::Routes
