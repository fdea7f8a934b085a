#include "game/park/HomeStep.h"

#include "game/scenes/BaseScene.h"

namespace Game {

Engine::Routine HomeStep::ShowDialog(std::string name) {
    const Engine::Handle<Popup> dialog = BaseScene::CurrentScene->OpenPopup(name);
    co_await Popup::UntilClosed(dialog);
}

Engine::Routine HomeStep::ShowWithout(std::vector<Engine::Handle<Engine::SceneObject>> objects,
                                      Engine::Routine show) {
    const auto setActive = [&](bool isActive) {
        for (const auto& object : objects) object->SetActive(isActive);
    };
    setActive(false);
    try {
        co_await show;
    } catch (...) {
        setActive(true);
        throw;
    }
    setActive(true);
}

}  // namespace Game
