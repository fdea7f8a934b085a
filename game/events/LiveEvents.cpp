#include "game/events/LiveEvents.h"

#include <stdexcept>

#include "game/events/arcade/ArcadeManager.h"
#include "game/events/dropzone/DropZone.h"
#include "game/events/hunt/TreasureHunt.h"
#include "game/events/league/LeaguesManager.h"
#include "game/events/popcorn/PopcornParty.h"
#include "game/events/season/SeasonPass.h"
#include "game/events/tasks/DailyTasks.h"
#include "game/events/tournament/Tournament.h"
#include "game/server/GameInitializer.h"
#include "protocol/match3.pb.h"
#include "protocol/startup.pb.h"

namespace Game {

// A new event takes its name here.
std::vector<LiveEvent*> LiveEvents::All() {
    return {&SeasonPass::Instance(),   &ArcadeManager::Instance(), &DropZone::Instance(),
            &PopcornParty::Instance(), &TreasureHunt::Instance(),  &LeaguesManager::Instance(),
            &DailyTasks::Instance(),   &Tournament::Instance()};
}

LiveEvent& LiveEvents::Find(const std::string& feature) {
    for (LiveEvent* event : All()) {
        if (event->Feature() == feature) return *event;
    }
    throw std::invalid_argument("There is no live event '" + feature + "'");
}

void LiveEvents::Listen() {
    GameInitializer& start = GameInitializer::Instance();
    // One after the other, so that a fault in one stops no other.
    for (LiveEvent* event : All()) {
        start.started.Subscribe([event](const protos::StartupResponse& told) {
            // It may be another player's.
            event->Forget();
            if (event->IsOpen()) event->Take(told);
        });
        start.levelAnswered.Subscribe([event](const protos::Match3FinishResponse& answer) {
            if (event->IsOpen()) event->Take(answer);
        });
        event->Listen();
    }
}

void LiveEvents::Refresh() {
    for (LiveEvent* event : All()) {
        if (event->IsOpen() && event->IsOutOfDate()) event->Ask();
    }
}

}  // namespace Game
