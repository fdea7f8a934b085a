/*
 * Names the hook that carries a PlayerRaidedNotification, the raid counterpart of AttackHooks.
 */
#pragma once

#include "protocol/ServerHook.h"

namespace protos {
class PlayerRaidedNotification;
}

namespace Rivoze::Server::Routes {

struct RaidHooks {
    static constexpr Hook<protos::PlayerRaidedNotification> RaidNotify{"hooks.raid.notify"};
};

}  // namespace Rivoze::Server::Routes
