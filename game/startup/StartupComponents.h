#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterStartupComponents(Engine::ComponentTypes& types);

}  // namespace Game
