#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterParkComponents(Engine::ComponentTypes& types);

}  // namespace Game
