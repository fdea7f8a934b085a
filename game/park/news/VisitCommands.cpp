#include "game/park/news/VisitCommands.h"

#include "engine/drive/Commands.h"
#include "game/park/news/Visitors.h"
#include "game/state/GlobalManager.h"
#include "protocol/client_notification.pb.h"

namespace Game {

void AddVisitCommands(Engine::Commands& commands) {
    commands.Add("visit ITEM", "a neighbour attacks that attraction, from 0 to 4",
                 [](const Engine::Words& words) {
                     protos::PlayerAttackedNotification attack;
                     attack.mutable_opponent()->set_name("Mia");
                     attack.mutable_opponent()->set_avatar("ProfilePics/pic03");
                     attack.set_attacked_index(words.Int(0));
                     attack.set_blocked(GlobalManager::Instance().playerData.shields.Get() > 0);
                     Visitors::Instance().Announce(attack);
                     return Engine::Json{{"ok", true}};
                 });
    commands.Add("robbery COINS", "a neighbour raids so many coins", [](const Engine::Words& words) {
        protos::PlayerRaidedNotification raid;
        raid.mutable_opponent()->set_name("Leo");
        raid.mutable_opponent()->set_avatar("ProfilePics/pic05");
        raid.set_stolen(words.Int(0));
        Visitors::Instance().Announce(raid);
        return Engine::Json{{"ok", true}};
    });
}

}  // namespace Game
