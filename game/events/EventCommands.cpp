#include "game/events/EventCommands.h"

#include "engine/drive/Commands.h"
#include "game/events/LiveEvents.h"
#include "game/state/GlobalManager.h"

namespace Game {

void AddEventCommands(Engine::Commands& commands) {
    commands.Add("events off",
                 "no live event takes place in this run and no daily gift comes, whatever day it is",
                 [](const Engine::Words& words) {
                     if (words.Rest(0) != "off") throw std::invalid_argument("they can only be turned off");
                     FeatureUnlockData& features = GlobalManager::Instance().featureUnlockData;
                     for (const LiveEvent* event : LiveEvents::All())
                         features.AddFeatureFlag(event->Feature(), false);
                     features.AddFeatureFlag(FeatureNames::RewardsCalendar, false);
                     return Engine::Json{{"ok", true}};
                 });
}

}  // namespace Game
