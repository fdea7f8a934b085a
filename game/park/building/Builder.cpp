#include "game/park/building/Builder.h"

#include "game/park/HomeSequence.h"
#include "game/park/Park.h"
#include "game/park/building/OutOfCoinsPopup.h"
#include "game/server/ServerWrapper.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/ui/GenericToast.h"
#include "localization/Localizer.h"
#include "rules/Introduction.h"

namespace Game {

void Builder::Build(int item) {
    Park& park = Park::Instance();
    const Engine::Result<> built = park.Build(item);
    if (built) return;
    PlaySFX("sfx_ui_btn_generic_error");
    if (const auto* lacking = Engine::ErrorAs<CoinsMissing>(built.error()))
        TellMissing(lacking->missing, !park.Buildings().at(static_cast<std::size_t>(item)).isHealthy);
}

void Builder::Listen() {
    ServerWrapper::Instance().stageRefused.Subscribe([] { TellRefused(); });
}

Engine::Task<> Builder::TellRefused() {
    // The game may only be starting, or the player in a level.
    co_await UntilHomeStays();
    GenericToast::Show(Vuderaz::Localization::Localizer::Localize("stage_refused"));
}

void Builder::TellMissing(int coins, bool isRepair) {
    if (!isRepair) {
        // The first levels lead to coins by themselves, and the host goes on after the menu.
        if (Rules::IsIntroduction(GlobalManager::Instance().playerData.matchLevel.Get()))
            return GenericToast::Show(
                Vuderaz::Localization::Localizer::Localize("out_of_coins_message", coins));
        Rivoze::Source::AnalyticsHandler::Instance().SendOutOfCoinsAnalytics(coins);
    }
    BaseScene::CurrentScene->CloseCurrentPopup();
    BaseScene::CurrentScene->OpenPopup<OutOfCoinsPopup>(
        "park/OutOfCoins", [coins](OutOfCoinsPopup& dialog) { dialog.SetMissing(coins); });
}

}  // namespace Game
