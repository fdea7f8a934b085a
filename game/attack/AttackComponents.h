#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterAttackComponents(Engine::ComponentTypes& types);

}  // namespace Game
