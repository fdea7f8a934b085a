/*
 * Names the botCheats routes, in pairs for attack and raid. The Schedule pair sends a
 * ScheduleBotMessage and gets Empty back.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class BotAttackRequest;
class BotRaidRequest;
class ScheduleBotMessage;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct BotRoutes {
    // Despite its name, BotAttackRequest is the answer here, and so is BotRaidRequest below; the
    // caller sends Empty.
    static constexpr Route<Empty, protos::BotAttackRequest> ReceiveBotAttack{"botCheats.receiveBotAttack"};
    static constexpr Route<Empty, protos::BotRaidRequest> ReceiveBotRaid{"botCheats.receiveBotRaid"};
    static constexpr Route<protos::ScheduleBotMessage, Empty> ScheduleBotAttack{
        "botCheats.scheduleBotAttack"};
    static constexpr Route<protos::ScheduleBotMessage, Empty> ScheduleBotRaid{"botCheats.scheduleBotRaid"};
};

}  // namespace Rivoze::Server::Routes
