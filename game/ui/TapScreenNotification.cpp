#include "game/ui/TapScreenNotification.h"

#include "engine/scene/Templates.h"
#include "game/scenes/BaseScene.h"

namespace Game {

void TapScreenNotification::Show(std::function<void()> whenTapped) {
    auto& shown =
        Engine::Template<TapScreenNotification>("kit/TapScreen").Make(BaseScene::CurrentScene->UiCanvas());
    shown.screenButton->onClick.AddListener([&shown, whenTapped = std::move(whenTapped)] {
        shown.Object().Destroy();
        whenTapped();
    });
}

}  // namespace Game
