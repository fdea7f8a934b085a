#include "game/park/bins/BinFilling.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "engine/core/Format.h"
#include "game/state/AllBuilt.h"
#include "game/state/AnalyticsHandler.h"

namespace Game {

bool BinFilling::IsDue() const {
    return !HasBuiltAll() && std::ranges::any_of(bins, [](const auto& bin) { return bin->HasNews(); });
}

Engine::Routine BinFilling::Show() {
    auto& analytics = AnalyticsHandler::Instance();
    analytics.SendFirstFTUEAnalytic("FtueBinCollectTipAppears");
    // They end with this, when the player is in a hurry.
    struct Fillings : std::vector<Engine::RoutineHandle> {
        ~Fillings() { std::ranges::for_each(*this, &Engine::RoutineHandle::Stop); }
    } fillings;
    for (const auto& bin : bins) {
        if (bin->HasNews()) fillings.push_back(bin->Start(bin->Fill(Object().Position())));
    }
    while (std::ranges::any_of(fillings, &Engine::RoutineHandle::IsRunning)) co_await Engine::NextFrame();
    analytics.SendFirstFTUEAnalytic("FtueBinCollectTipCollected");
    analytics.SendFTUEAnalyticAfterCollect(Engine::Format(
        "Collect Level {0} Pieces in Bins", GlobalManager::Instance().playerData.lastMatchLevelPlayed.Get()));
}

}  // namespace Game
