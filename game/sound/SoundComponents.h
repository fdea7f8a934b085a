#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterSoundComponents(Engine::ComponentTypes& types);

}  // namespace Game
