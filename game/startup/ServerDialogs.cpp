#include "game/startup/ServerDialogs.h"

#include "engine/async/Waits.h"
#include "game/server/GameInitializer.h"
#include "game/server/ServerWrapper.h"
#include "game/ui/GenericPopupWithText.h"
#include "localization/Localizer.h"

namespace Game {

using Vuderaz::Localization::Localizer;

namespace {

// "maintenance" has a title and a message.
Engine::Task<> Show(std::string what) {
    GenericPopupWithText* dialog = nullptr;
    // Between two scenes there is nowhere to show it.
    while (!(dialog = GenericPopupWithText::Tell(Localizer::Localize(what + "_title"),
                                                 Localizer::Localize(what + "_message"),
                                                 {{.text = Localizer::Localize("try_again")}}))) {
        Engine::Wait aMoment = Engine::Seconds(0.25f);
        co_await aMoment;
    }
    dialog->onClose.AddListener([] { GameInitializer::Instance().TryAgain(); });
}

void Tell(ServerStatus status) {
    switch (status) {
        case ServerStatus::ErrConnectionLost: Show("connection_error"); break;
        case ServerStatus::ErrInMaintenance: Show("maintenance"); break;
        case ServerStatus::ErrRequireForceUpdate: Show("force_update"); break;
        case ServerStatus::Disconnected:
        case ServerStatus::Connecting:
        case ServerStatus::Connected: break;
    }
}

}  // namespace

void ShowServerDialogs() { ServerWrapper::Instance().OnServerStatusChange.Subscribe(Tell); }

}  // namespace Game
