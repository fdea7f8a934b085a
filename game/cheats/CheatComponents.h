#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterCheatComponents(Engine::ComponentTypes& types);

}  // namespace Game
