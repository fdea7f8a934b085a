#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterEventComponents(Engine::ComponentTypes& types);

}  // namespace Game
