#include "game/events/LiveEvent.h"

#include "engine/core/Clock.h"
#include "game/server/GameInitializer.h"
#include "game/state/GlobalManager.h"

namespace Game {

bool LiveEvent::IsOpen() const {
    return GlobalManager::Instance().featureUnlockData.FeatureUnlocked(feature);
}

bool LiveEvent::IsOn() const {
    return !run.empty() && Engine::Clock::Current().UtcNow() < endsAt && IsOpen();
}

void LiveEvent::Hold(const std::string& newRun, Engine::DateTime serversEnd) {
    run = newRun;
    endsAt = GameInitializer::Instance().ByOwnClock(serversEnd);
}

}  // namespace Game
