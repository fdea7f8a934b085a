#pragma once

#include <map>
#include <string>

#include "engine/scene/Singleton.h"

namespace Game {

// The way to the developers' page, in any scene: the key F1, and a button for who has no keys. More keys do
// something once they are switched on; which, tells "cheats/Keys".
class CheatsHandle : public Engine::Singleton<CheatsHandle> {
public:
    static auto Fields() { return Engine::Members<&CheatsHandle::button>(); }
    static auto Operations() { return Engine::Members<&CheatsHandle::OpenMenu>(); }

    // Pictures of the game are taken without the button.
    static void Show(bool hasButton);
    void OpenMenu();

    bool keyboardCheatsEnabled = false;

    void WhenCreated() override;
    void EveryFrame() override;

private:
    Engine::Handle<Engine::SceneObject> button;
    std::map<std::string, std::string> keys;
};

}  // namespace Game
