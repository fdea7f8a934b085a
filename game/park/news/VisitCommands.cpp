#include "game/park/news/VisitCommands.h"

#include <algorithm>

#include "engine/drive/Commands.h"
#include "game/park/news/Visitors.h"
#include "game/server/ServerWrapper.h"
#include "game/state/GlobalManager.h"
#include "protocol/bot.pb.h"
#include "protocol/client_notification.pb.h"
#include "protocol/routes/BotRoutes.h"

namespace Game {

namespace {

using Engine::Json;
using Engine::Task;
using Engine::Words;
using Rivoze::Server::Routes::BotRoutes;

// The server sends somebody, and hears of nobody else.
template <class Answer>
Task<> AskForBot(Rivoze::Server::Routes::Route<google::protobuf::Empty, Answer> route) {
    const auto asking =
        Engine::FromOthers(ServerWrapper::Tell(route, {}, ServerWrapper::Refusal::IsExpected));
    const Engine::Result<> sent = co_await asking;
    if (sent) co_return;
    // Such as that nobody comes where nothing stands.
    throw std::runtime_error(Engine::Describe(sent.error()));
}

template <auto visit, const auto& route>
Task<> Receive(Words words) {
    if (words.Count() == 0 && ServerWrapper::Instance().HasServer()) {
        co_await AskForBot(route);
    } else {
        visit(words);
    }
}

void Attack(const Words& words) {
    protos::PlayerAttackedNotification attack;
    attack.mutable_opponent()->set_name("Mia");
    attack.mutable_opponent()->set_avatar("ProfilePics/pic03");
    attack.set_attacked_index(words.Count() > 0 ? words.Int(0, 0, 4) : 0);
    const int shields = GlobalManager::Instance().playerData.shields.Get();
    attack.set_blocked(shields > 0);
    attack.set_new_shields(std::max(0, shields - 1));
    Visitors::Instance().Announce(attack);
}

void Raid(const Words& words) {
    protos::PlayerRaidedNotification raid;
    raid.mutable_opponent()->set_name("Leo");
    raid.mutable_opponent()->set_avatar("ProfilePics/pic05");
    constexpr int usual = 500;
    raid.set_stolen(words.IntOr(0, usual));
    Visitors::Instance().Announce(raid);
}

}  // namespace

void AddVisitCommands(Engine::Commands& commands) {
    commands.Add("visit [ITEM]",
                 "a neighbour attacks that attraction, from 0 to 4; alone, the server sends a bot",
                 Receive<Attack, BotRoutes::ReceiveBotAttack>);
    commands.Add("robbery [COINS]", "a neighbour raids so many coins; alone, the server sends a bot",
                 Receive<Raid, BotRoutes::ReceiveBotRaid>);
}

}  // namespace Game
