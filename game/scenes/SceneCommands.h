#pragma once

#include <string>

#include "engine/data/Json.h"

namespace Engine {
class Commands;
}

namespace Game {

class BaseScene;
class Popup;

// Lets developers open dialogs, and tells which are.
void AddSceneCommands(Engine::Commands& commands);

// For commands that open a dialog: the scene that can do it. Throws where there is none, or no such dialog.
BaseScene& SceneForDialog(const std::string& name);
// And what they answer. Throws if it didn't open.
Engine::Json TellOpened(const Popup* dialog);

}  // namespace Game
