#include "game/park/steps/UnfinishedRaid.h"

#include "game/server/RaidState.h"

namespace Game {

bool UnfinishedRaid::IsDue() const { return RaidState::Instance().IsLastRaidUnfinished(); }

Engine::Routine UnfinishedRaid::Show() {
    if (GlobalManager::Instance().playerData.coinDelta.Get() > 0) {
        Engine::Routine dialog = ShowDialog("park/UnfinishedRaid");
        co_await dialog;
    }
    RaidState::Instance().ForgetUnfinishedRaid();
}

}  // namespace Game
