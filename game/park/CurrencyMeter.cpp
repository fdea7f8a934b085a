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

bool CurrencyMeter::CollectFrom(Engine::Vec3 place) {
    const Currency* shown = Find(currency);
    if (!shown || !shown->gained) return false;
    PlayerData& player = GlobalManager::Instance().playerData;
    const int gained = (player.*shown->gained).Get();
    if (gained <= 0) return false;
    constexpr int most = 8;
    Engine::AwardFlight::Launch(shown->picture, place, Object(), std::min(gained, most), [shown](int landed) {
        PlaySFX("sfx_ui_btn_collect_money");
        if (landed > 1) return;
        PlayerData& player = GlobalManager::Instance().playerData;
        (player.*shown->balance).Add((player.*shown->gained).Get());
        (player.*shown->gained).Set(0);
    });
    return true;
}

}  // namespace Game
