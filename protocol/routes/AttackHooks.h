/*
 * Names the hook that carries a PlayerAttackedNotification; a Hook takes one message type where a
 * Route takes two.
 */
#pragma once

#include "protocol/ServerHook.h"

namespace protos {
class PlayerAttackedNotification;
}

namespace Rivoze::Server::Routes {

struct AttackHooks {
    static constexpr Hook<protos::PlayerAttackedNotification> AttackNotify{"hooks.attack.notify"};
};

}  // namespace Rivoze::Server::Routes
