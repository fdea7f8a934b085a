#include "game/park/steps/UnfinishedRaid.h"

#include "game/server/RaidState.h"

namespace Game {

bool UnfinishedRaid::IsDue() const { return RaidState::Instance().IsLastRaidUnfinished(); }

Engine::Routine UnfinishedRaid::Show() {
    if (GlobalManager::Instance().playerData.coinDelta.Get() > 0) {
        co_await ShowDialog("park/UnfinishedRaid");
    }
    RaidState::Instance().ForgetUnfinishedRaid();
}

}  // namespace Game
