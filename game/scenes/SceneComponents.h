#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterSceneComponents(Engine::ComponentTypes& types);

}  // namespace Game
