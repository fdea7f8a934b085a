/*
 * Names the drop zone routes, with the player's data and the event fetched apart. SetStreak is
 * answered with PlayerDropZoneData, the same type that Get returns.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class DropZoneEvent;
class PlayerDropZoneData;
class SingleInt32;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct DropZoneRoutes {
    static constexpr Route<Empty, protos::PlayerDropZoneData> Get{"dropZone.get"};
    static constexpr Route<Empty, protos::DropZoneEvent> GetEvent{"dropZone.getEvent"};

    static constexpr Route<protos::SingleInt32, protos::PlayerDropZoneData> SetStreak{
        "dropZoneCheats.setStreak"};
};

}  // namespace Rivoze::Server::Routes
