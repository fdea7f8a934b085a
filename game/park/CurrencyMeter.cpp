#include "game/park/CurrencyMeter.h"

#include "engine/core/Journal.h"
#include "game/state/GlobalManager.h"

namespace Game {

void CurrencyMeter::WhenCreated() {
    PlayerData& player = GlobalManager::Instance().playerData;
    if (currency != "coins" && currency != "tickets")
        return Engine::LogError("No meter can show '" + currency + "'");
    Stored<int>& balance = currency == "coins" ? player.coins : player.tickets;
    amount->ShowAtOnce(balance.Get());
    balance.Subscribe(Engine::Handle<CurrencyMeter>(this), [this](int now) { amount->Show(now); });
}

}  // namespace Game
