#include "game/events/LiveEvent.h"

#include "engine/core/Clock.h"
#include "game/server/GameInitializer.h"
#include "game/state/GlobalManager.h"

namespace Game {

bool LiveEvent::IsOpen() const {
    return GlobalManager::Instance().featureUnlockData.FeatureUnlocked(feature);
}

bool LiveEvent::IsOn() const {
    const Engine::DateTime now = Engine::Clock::Current().UtcNow();
    return !run.empty() && beginsAt <= now && now < endsAt && IsOpen();
}

void LiveEvent::Hold(const std::string& newRun, Engine::DateTime serversEnd, Engine::DateTime serversBegin) {
    run = newRun;
    beginsAt = GameInitializer::Instance().ByOwnClock(serversBegin);
    endsAt = GameInitializer::Instance().ByOwnClock(serversEnd);
}

}  // namespace Game
