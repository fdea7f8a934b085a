#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterSettingsComponents(Engine::ComponentTypes& types);

}  // namespace Game
