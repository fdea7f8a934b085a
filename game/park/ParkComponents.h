#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterParkComponents(Engine::ComponentTypes& types);
// Those of its larger folders.
void RegisterBinComponents(Engine::ComponentTypes& types);
void RegisterBuildingComponents(Engine::ComponentTypes& types);
void RegisterNewsComponents(Engine::ComponentTypes& types);

}  // namespace Game
