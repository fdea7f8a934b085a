#include "game/scenes/SceneCommands.h"

#include <nlohmann/json.hpp>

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
}

}  // namespace Game
