#include "game/cheats/CheatsHandle.h"

#include "engine/drive/Commands.h"
#include "engine/storage/FileUtils.h"
#include "engine/ui/Interface.h"
#include "game/cheats/CheatsMenu.h"

namespace Game {

void CheatsHandle::Show(bool hasButton) {
    CheatsHandle& handle = Engine::Template<CheatsHandle>("cheats/Handle").Make();
    handle.Object().KeepAcrossScenes();
    handle.button->SetActive(hasButton);
}

void CheatsHandle::WhenCreated() {
    Singleton::WhenCreated();
    using Keys = Engine::OrderedMap<std::string, std::string>;
    const Keys told = Engine::FileUtils::LoadJsonFile<Keys>("cheats/Keys").value_or(Keys());
    for (const auto& [key, command] : told) keys[key] = command;
}

void CheatsHandle::OpenMenu() { CheatsMenu::Toggle(); }

void CheatsHandle::EveryFrame() {
    // The strokes of somebody who writes are letters.
    const bool areForGame = !Engine::Interface::Current().IsTyping();
    for (const Engine::Input::Stroke& stroke : Engine::Input::Current().Strokes()) {
        if (stroke.key == "F1") OpenMenu();
        const auto known = keys.find(stroke.text);
        if (keyboardCheatsEnabled && areForGame && known != keys.end())
            Engine::Commands::Current().Run(known->second);
    }
}

}  // namespace Game
