#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

// All components that the game's templates may name.
void RegisterGameComponents(Engine::ComponentTypes& types);

}  // namespace Game
