/*
 * Declares the call that adds the physics components to a ComponentTypes.
 */
#pragma once

namespace Engine {

class ComponentTypes;

void RegisterPhysicsComponents(ComponentTypes& types);

}  // namespace Engine
