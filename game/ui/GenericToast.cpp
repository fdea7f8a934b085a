#include "game/ui/GenericToast.h"

#include "engine/scene/Templates.h"
#include "engine/ui/motion/Motion.h"
#include "game/scenes/BaseScene.h"
#include "localization/Localizer.h"

namespace Game {

void GenericToast::Show(const std::string& message) {
    Engine::Template<GenericToast>("kit/Toast")
        .Make(BaseScene::CurrentScene->UiCanvas())
        .toastText->SetText(message);
}

void GenericToast::TellFailure() { Show(Vuderaz::Localization::Localizer::Localize("error_message")); }

void GenericToast::FirstFrame() {
    constexpr float readingTime = 3;
    Engine::Motion::Appear(Object());
    After(readingTime, [this] { Object().Destroy(); });
}

}  // namespace Game
