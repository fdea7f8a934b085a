/*
 * Declares the one call that registers the components of offers.
 */
#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Game {

void RegisterOfferComponents(Engine::ComponentTypes& types);

}  // namespace Game
