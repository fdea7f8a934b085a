#include "game/park/CurrencyMeter.h"

#include <map>

#include "engine/core/Journal.h"
#include "game/state/GlobalManager.h"

namespace Game {

void CurrencyMeter::WhenCreated() {
    PlayerData& player = GlobalManager::Instance().playerData;
    const std::map<std::string, TrackableInt*> values{
        {"coins", &player.coins}, {"tickets", &player.tickets}, {"stars", &player.stars}};
    const auto value = values.find(currency);
    if (value == values.end()) return Engine::LogError("No meter can show '" + currency + "'");
    amount->ShowAtOnce(value->second->Balance());
    value->second->Subscribe(Engine::Handle<CurrencyMeter>(this),
                             [this](int balance) { amount->Show(balance); });
}

}  // namespace Game
