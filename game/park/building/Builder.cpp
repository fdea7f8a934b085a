#include "game/park/building/Builder.h"

#include "engine/async/Waits.h"
#include "engine/scene/World.h"
#include "game/park/HomeSequence.h"
#include "game/park/Park.h"
#include "game/park/building/OutOfCoinsPopup.h"
#include "game/server/ServerWrapper.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/ui/GenericToast.h"
#include "localization/Localizer.h"

namespace Game {

bool Builder::Build(int item) {
    Park& park = Park::Instance();
    const Engine::Result<> built = park.Build(item);
    if (built) return true;
    PlaySFX("sfx_ui_btn_generic_error");
    if (const auto* lacking = Engine::ErrorAs<CoinsMissing>(built.error()))
        TellMissing(lacking->missing, !park.Buildings().at(static_cast<std::size_t>(item)).isHealthy);
    return false;
}

void Builder::Listen() {
    ServerWrapper::Instance().stageRefused.Subscribe([] { TellRefused(); });
}

Engine::Task<> Builder::TellRefused() {
    // The game may only be starting, or the player in a level.
    co_await Engine::Until([] {
        return Engine::World::Current().ActiveSceneName() == "BusinessScene" &&
               !HomeSequence::reloads.AnyOut();
    });
    GenericToast::Show(Vuderaz::Localization::Localizer::Localize("stage_refused"));
}

void Builder::TellMissing(int coins, bool isRepair) {
    if (!isRepair) {
        // The first levels lead to coins by themselves, and the host goes on after the menu.
        constexpr int lastOfIntroduction = 5;
        if (GlobalManager::Instance().playerData.matchLevel.Get() <= lastOfIntroduction)
            return GenericToast::Show(
                Vuderaz::Localization::Localizer::Localize("out_of_coins_message", coins));
        Rivoze::Source::AnalyticsHandler::Instance().SendOutOfCoinsAnalytics(coins);
    }
    BaseScene::CurrentScene->CloseCurrentPopup();
    BaseScene::CurrentScene->OpenPopup<OutOfCoinsPopup>(
        "park/OutOfCoins", [coins](OutOfCoinsPopup& dialog) { dialog.SetMissing(coins); });
}

}  // namespace Game
