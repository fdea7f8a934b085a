#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

// What is seen of building, and of the lessons about it.
void RegisterBuildingComponents(Engine::ComponentTypes& types);

}  // namespace Game
