#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterAccountComponents(Engine::ComponentTypes& types);

}  // namespace Game
