#include "game/park/CurrencyMeter.h"

#include <algorithm>
#include <array>

#include "engine/core/Journal.h"
#include "engine/ui/motion/AwardFlight.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Game {

namespace {

struct Currency {
    std::string_view name;
    Stored<int> PlayerData::*balance;
    // Gained but not shown yet, and what then flies.
    Stored<int> PlayerData::*gained;
    const char* picture;
};

constexpr std::array<Currency, 3> currencies{{
    {"coins", &PlayerData::coins, &PlayerData::coinDelta, "ui/coin"},
    {"tickets", &PlayerData::tickets, &PlayerData::ticketDelta, "ui/ticket"},
    {"stars", &PlayerData::stars, nullptr, "ui/star-full"},
}};

const Currency* Find(std::string_view name) {
    const auto found = std::ranges::find(currencies, name, &Currency::name);
    return found == currencies.end() ? nullptr : &*found;
}

}  // namespace

void CurrencyMeter::WhenCreated() {
    const Currency* shown = Find(currency);
    if (!shown) return Engine::LogError("No meter can show '" + currency + "'");
    Stored<int>& balance = GlobalManager::Instance().playerData.*shown->balance;
    amount->ShowAtOnce(balance.Get());
    balance.Subscribe(Engine::Handle<CurrencyMeter>(this), [this](int now) { amount->Show(now); });
}

bool CurrencyMeter::HasGain() const {
    const Currency* shown = Find(currency);
    return !isCollecting && shown && shown->gained &&
           (GlobalManager::Instance().playerData.*shown->gained).Get() > 0;
}

void CurrencyMeter::CollectFrom(Engine::Vec3 place) {
    if (!HasGain()) return;
    const Currency* shown = Find(currency);
    const int gained = (GlobalManager::Instance().playerData.*shown->gained).Get();
    constexpr int most = 8;
    isCollecting = true;
    const auto landed = [shown, self = Engine::Handle<CurrencyMeter>(this)](int count) {
        PlaySFX("sfx_ui_btn_collect_money");
        if (count > 1) return;
        PlayerData& player = GlobalManager::Instance().playerData;
        (player.*shown->balance).Add((player.*shown->gained).Get());
        (player.*shown->gained).Set(0);
        if (self) self->isCollecting = false;
    };
    Engine::AwardFlight::Launch(shown->picture, place, Object(), std::min(gained, most), landed);
}

}  // namespace Game
