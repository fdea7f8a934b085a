#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

// What all scenes use.
void RegisterUiComponents(Engine::ComponentTypes& types);

}  // namespace Game
