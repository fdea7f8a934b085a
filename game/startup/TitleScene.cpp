#include "game/startup/TitleScene.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/storage/AssetCatalog.h"
#include "engine/storage/Files.h"
#include "game/park/section/OwnSection.h"
#include "game/server/Referee.h"
#include "game/startup/LoadingView.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/ui/GenericPopupWithText.h"
#include "localization/Localizer.h"

namespace Game {

using Vuderaz::Localization::Localizer;

void TitleScene::FirstFrame() {
    Engine::AssetCatalog::Current().DownloadDependencies(assetsToBeDownloadedOnInit);
    const Engine::Files& files = Engine::Files::Current();
    constexpr const char* trial = "can-write";
    if (!files.Write(trial, ""))
        GenericPopupWithText::Tell(Localizer::Localize("nothing_is_kept_title"),
                                   Localizer::Localize("nothing_is_kept"),
                                   {{.text = Localizer::Localize("ok")}});
    files.Delete(trial);
    // Once the title is seen, and while the servers are asked.
    After(0, [] { OwnSection::Expect(); });
    loadingView->onLoadingCompleted.Subscribe(Engine::Handle(*this), [this] { OnLoadingCompleted(); });
}

void TitleScene::OnLoadingCompleted() {
    // The last run may have ended while the player still watched the end of a won level.
    Referee::Instance().FinishLastRunsLevel();

    const double seconds = std::chrono::duration<double>(Engine::Clock::Current().Stopwatch()).count();
    Engine::Breadcrumb(Engine::Format("Seconds to initialize game : {0}", seconds));
    AnalyticsHandler& analytics = AnalyticsHandler::Instance();
    analytics.SendEvent("LoadingFinished");
    const GlobalManager& game = GlobalManager::Instance();
    analytics.SendEvent("GameStartupTime", {{"playerId", game.playerId},
                                            {"level", std::to_string(game.playerData.matchLevel.Get())},
                                            {"seconds", std::to_string(seconds)}});
}

}  // namespace Game
