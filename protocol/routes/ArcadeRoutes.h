#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class ArcadeBalance;
class ArcadeMinigameEvent;
class ArcadeSyncMessage;
class SingleInt32;
enum AwardType : int;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct ArcadeRoutes {
    static constexpr Route<Empty, protos::ArcadeMinigameEvent> GetActiveEvent{"arcade.getActiveEvent"};
    static constexpr Route<protos::SingleInt32, Empty> SpendToken{"arcade.spendToken"};
    static constexpr Route<Empty, protos::ArcadeBalance> SpendBin{"arcade.spendBin"};
    static constexpr Route<protos::ArcadeSyncMessage, Empty> ServerSync{"arcade.serverSync"};

    // What a coin that has been won is reported as, by its kind on the arcade's board.
    static protos::AwardType AwardTypeFromCoinType(int coinType);
};

}  // namespace Rivoze::Server::Routes
