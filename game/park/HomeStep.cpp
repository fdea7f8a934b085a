#include "game/park/HomeStep.h"

#include "game/scenes/BaseScene.h"

namespace Game {

Engine::Routine HomeStep::ShowDialog(std::string name) {
    const Engine::Handle<Popup> dialog = BaseScene::CurrentScene->OpenPopup(name);
    while (dialog && dialog->IsOpen()) co_await Engine::NextFrame();
}

}  // namespace Game
