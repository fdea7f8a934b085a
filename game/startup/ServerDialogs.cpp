#include "game/startup/ServerDialogs.h"

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/scene/Templates.h"
#include "game/server/GameInitializer.h"
#include "game/server/ServerWrapper.h"
#include "game/startup/LoadingView.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/support/HelpDesk.h"

namespace Game {

ServerDialogs& ServerDialogs::Show() {
    return DoesInstanceExist() ? Instance() : Engine::Template<ServerDialogs>("title/ServerDialogs").Make();
}

void ServerDialogs::WhenCreated() {
    Singleton::WhenCreated();
    Object().KeepAcrossScenes();
    dialogs = std::make_unique<PopupStack>(
        Object(), [](Popup&) {}, Engine::Template<PopupBlockingPanelController>("kit/Dim"));
    ServerWrapper::Instance().OnServerStatusChange.Subscribe(Engine::Handle(*this),
                                                             [this](ServerStatus status) { Tell(status); });
}

Popup& ServerDialogs::Open(const std::string& dialog) {
    return *dialogs->OpenPopup(Engine::Template<Popup>(dialog));
}

void ServerDialogs::Tell(ServerStatus status) {
    const auto tryAgain = [] { GameInitializer::Instance().TryAgain(); };
    const auto open = [this](const char* name) -> Popup& {
        Popup& dialog = Open(name);
        // For the next player the game tries again by itself.
        GlobalManager::Instance().anotherPlayerBegins.Subscribe(Engine::Handle(dialog),
                                                                [&dialog] { dialog.Object().Destroy(); });
        return dialog;
    };
    switch (status) {
        case ServerStatus::ErrConnectionLost:
            open("title/ConnectionError").onClose.AddListener(tryAgain);
            Engine::Breadcrumb("Connection Error Message Shown");
            AnalyticsHandler::Instance().SendEvent("ConnectionErrorMessageShown");
            break;
        case ServerStatus::ErrInMaintenance:
            // It doesn't let two devices take turns too fast.
            open(ServerWrapper::Instance().IsReplaced() ? "title/PlaysElsewhere" : "title/Maintenance")
                .onClose.AddListener(tryAgain);
            break;
        case ServerStatus::ErrRequireForceUpdate: open("title/ForceUpdate"); break;
        default: break;
    }
}

void ServerDialogs::EveryFrame() {
    constexpr float patience = 1.5f;
    // Where a dialog stands, nothing else can be pressed anyway.
    const ServerStatus status = ServerWrapper::Instance().Status();
    const bool isApart = status == ServerStatus::Disconnected || status == ServerStatus::Connecting;
    secondsApart = isApart ? secondsApart + Engine::Clock::Current().DeltaSeconds() : 0;
    if (secondsApart > patience && !cover && IsHomeInUse())
        cover = Engine::Template<LoadingView>("title/LoadingView").Make();
}

// A level is played without asking anybody, and so is a letter written.
bool ServerDialogs::IsHomeInUse() {
    Engine::World& world = Engine::World::Current();
    const auto* desk = world.FindOfType<Rivoze::Support::HelpDesk>();
    return world.ActiveSceneName() == "BusinessScene" && !(desk && desk->IsOpen());
}

}  // namespace Game
