#include "game/startup/ServerDialogs.h"

#include <memory>
#include <string>

#include "engine/scene/Templates.h"
#include "game/scenes/PopupStack.h"
#include "game/server/GameInitializer.h"
#include "game/server/ServerWrapper.h"
#include "game/ui/GenericPopupWithText.h"
#include "localization/Localizer.h"

namespace Game {

using Vuderaz::Localization::Localizer;

namespace {

// "maintenance" has a title and a message.
void Show(PopupStack& dialogs, const std::string& what) {
    dialogs.OpenPopup(Engine::Template<Popup>("kit/Message"), [&](Popup& popup) {
        dynamic_cast<GenericPopupWithText&>(popup).Say(Localizer::Localize(what + "_title"),
                                                       Localizer::Localize(what + "_message"),
                                                       {{.text = Localizer::Localize("try_again")}});
        popup.onClose.AddListener([] { GameInitializer::Instance().TryAgain(); });
    });
}

}  // namespace

void ShowServerDialogs() {
    Engine::SceneObject& canvas = Engine::Templates::Current().Make("title/ServerDialogs");
    canvas.KeepAcrossScenes();
    const auto dialogs = std::make_shared<PopupStack>(
        canvas, [](Popup&) {}, Engine::Template<PopupBlockingPanelController>("kit/Dim"));
    ServerWrapper::Instance().OnServerStatusChange.Subscribe([dialogs](ServerStatus status) {
        if (status == ServerStatus::ErrConnectionLost) Show(*dialogs, "connection_error");
        if (status == ServerStatus::ErrInMaintenance) Show(*dialogs, "maintenance");
        if (status == ServerStatus::ErrRequireForceUpdate) Show(*dialogs, "force_update");
    });
}

}  // namespace Game
