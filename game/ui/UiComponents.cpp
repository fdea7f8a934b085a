#include "game/ui/UiComponents.h"

#include "engine/scene/Templates.h"
#include "game/ui/DifficultyLook.h"
#include "game/ui/GenericPopupWithText.h"
#include "game/ui/GenericTimer.h"
#include "game/ui/GenericToast.h"
#include "game/ui/GenericToggle.h"
#include "game/ui/HostBubble.h"
#include "game/ui/LoadingWheel.h"
#include "game/ui/PlayerPicture.h"
#include "game/ui/Rays.h"
#include "game/ui/ReadFirst.h"
#include "game/ui/SettingSwitch.h"
#include "game/ui/Slidable.h"
#include "game/ui/StarRow.h"
#include "game/ui/TapScreenNotification.h"
#include "game/ui/TextPopup.h"
#include "game/ui/ToolTipLoader.h"
#include "game/ui/WebPage.h"

namespace Game {

void RegisterUiComponents(Engine::ComponentTypes& types) {
    types.AddAll<DifficultyLook, GenericPopupWithText, GenericTimer, GenericToast, GenericToggle, HostBubble,
                 LoadingWheel, PlayerPicture, Rays, ReadFirst, SettingSwitch, Slidable, StarRow,
                 TapScreenNotification, TextPopup, ToolTipLoader, WebPage>();
}

}  // namespace Game
