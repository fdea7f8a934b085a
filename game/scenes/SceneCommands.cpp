#include "game/scenes/SceneCommands.h"

#include <stdexcept>

#include "engine/drive/Commands.h"
#include "engine/scene/Templates.h"
#include "engine/storage/Content.h"
#include "engine/ui/CanvasGroup.h"
#include "game/scenes/BaseScene.h"
#include "game/scenes/Transition.h"

namespace Game {

BaseScene& SceneForDialog(const std::string& name) {
    if (!BaseScene::CurrentScene) throw std::invalid_argument("no scene has dialogs now");
    if (!Engine::Content::Current().Exists("templates/" + name))
        throw std::invalid_argument("there is no dialog '" + name + "'");
    Engine::Templates& templates = Engine::Templates::Current();
    if (const std::string fault = templates.Check("templates/" + name, true); !fault.empty())
        throw std::invalid_argument(fault);
    if (!templates.Get(name).Get<Popup>()) throw std::invalid_argument("'" + name + "' is no dialog");
    return *BaseScene::CurrentScene;
}

Engine::Json TellOpened(const Popup* dialog) {
    if (!dialog) throw std::runtime_error("it can't be opened now");
    return {{"opened", true}};
}

namespace {

// Dialogs take no taps while they come and go.
bool IsAnyDialogMoving() {
    bool isMoving = false;
    Engine::World::Current().VisitActive([&](const Engine::SceneObject& at) {
        const Popup* dialog = at.Get<Popup>();
        const auto* taps = dialog && dialog->IsOpen() ? at.Get<Engine::CanvasGroup>() : nullptr;
        isMoving = taps && !taps->interactable;
        return !isMoving;
    });
    return isMoving;
}

// The shade behind them goes last, and keeps fingers off until then.
bool IsShadeGoing() {
    BaseScene* scene = BaseScene::CurrentScene.Get();
    if (!scene || !scene->UiCanvas() || !scene->Popups().NoPopupsThatRequireBlockingPanelOpen()) return false;
    const auto* shade = scene->UiCanvas()->GetInChildren<PopupBlockingPanelController>();
    return shade && shade->Object().GetInChildren<Engine::Image>();
}

}  // namespace

void AddSceneCommands(Engine::Commands& commands) {
    commands.AddState([](Engine::Json& state) {
        Engine::Json& dialogs = state["dialogs"] = Engine::Json::array();
        if (!BaseScene::CurrentScene) return;
        for (const Popup* dialog : BaseScene::CurrentScene->Popups().CurrentPopups())
            dialogs.push_back(dialog->Object().Name());
    });
    // A scene is on its way, or not yet seen.
    commands.AddMotionCheck([] { return Engine::World::Current().FindOfType<Transition>() != nullptr; });
    commands.AddMotionCheck(IsAnyDialogMoving);
    commands.AddMotionCheck(IsShadeGoing);
    commands.Add("dialog NAME [among]", "opens a dialog by its template, or among the scene's own elements",
                 [](const Engine::Words& words) {
                     const std::string& name = words.Text(0);
                     const bool isAmong = words.Has(1, "among");
                     BaseScene& scene = SceneForDialog(name);
                     return TellOpened(isAmong ? scene.OpenPopupLegacy(name) : scene.OpenPopup(name));
                 });
}

}  // namespace Game
