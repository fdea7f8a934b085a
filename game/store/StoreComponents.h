/*
 * Declares the call that registers the shop's components with the engine.
 */
#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterStoreComponents(Engine::ComponentTypes& types);

}  // namespace Game
