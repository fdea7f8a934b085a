#include "game/scenes/SceneCommands.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/drive/Drive.h"
#include "game/scenes/BaseScene.h"

namespace Game {

void AddSceneCommands(Engine::Drive& drive) {
    drive.AddState([](Engine::Json& state) {
        Engine::Json& dialogs = state["dialogs"] = Engine::Json::array();
        if (!BaseScene::CurrentScene) return;
        for (const Popup* dialog : BaseScene::CurrentScene->Popups().CurrentPopups())
            dialogs.push_back(dialog->Object().Name());
    });
    drive.Add("dialog NAME", "opens a dialog by its template: level/popups/QuitLevel",
              [](const Engine::Drive::Words& words) {
                  if (!BaseScene::CurrentScene) throw std::invalid_argument("no scene has dialogs now");
                  const Popup* dialog = BaseScene::CurrentScene->OpenPopup(words.Text(0));
                  return Engine::Json{{"opened", dialog != nullptr}};
              });
}

}  // namespace Game
