#include "game/scenes/SceneCommands.h"

#include <stdexcept>

#include "engine/drive/Commands.h"
#include "game/scenes/BaseScene.h"

namespace Game {

void AddSceneCommands(Engine::Commands& commands) {
    commands.AddState([](Engine::Json& state) {
        Engine::Json& dialogs = state["dialogs"] = Engine::Json::array();
        if (!BaseScene::CurrentScene) return;
        for (const Popup* dialog : BaseScene::CurrentScene->Popups().CurrentPopups())
            dialogs.push_back(dialog->Object().Name());
    });
    commands.Add("dialog NAME [among]", "opens a dialog by its template, or among the scene's own elements",
                 [](const Engine::Words& words) {
                     if (!BaseScene::CurrentScene) throw std::invalid_argument("no scene has dialogs now");
                     BaseScene& scene = *BaseScene::CurrentScene;
                     const bool isAmong = words.Count() > 1;
                     if (isAmong && words.Text(1) != "among") throw std::invalid_argument("among what?");
                     const Popup* dialog =
                         isAmong ? scene.OpenPopupLegacy(words.Text(0)) : scene.OpenPopup(words.Text(0));
                     return Engine::Json{{"opened", dialog != nullptr}};
                 });
}

}  // namespace Game
