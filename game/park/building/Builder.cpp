#include "game/park/building/Builder.h"

#include "game/park/Park.h"
#include "game/park/building/OutOfCoinsPopup.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Game {

bool Builder::Build(int item) {
    const Engine::Result<> built = Park::Instance().Build(item);
    if (built) return true;
    PlaySFX("sfx_ui_btn_generic_error");
    if (const auto* lacking = Engine::ErrorAs<CoinsMissing>(built.error())) TellMissing(lacking->missing);
    return false;
}

void Builder::TellMissing(int coins) {
    // The first levels lead to coins by themselves.
    constexpr int lastOfIntroduction = 5;
    if (GlobalManager::Instance().playerData.matchLevel.Get() <= lastOfIntroduction) return;
    Rivoze::Source::AnalyticsHandler::Instance().SendOutOfCoinsAnalytics(coins);
    BaseScene::CurrentScene->CloseCurrentPopup();
    BaseScene::CurrentScene->OpenPopup<OutOfCoinsPopup>(
        "park/OutOfCoins", [coins](OutOfCoinsPopup& dialog) { dialog.SetMissing(coins); });
}

}  // namespace Game
