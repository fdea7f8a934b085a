/*
 * Adds the physics space and both kinds of solid body to the given types.
 */
#include "engine/physics/PhysicsComponents.h"

#include "engine/physics/PhysicsSpace.h"
#include "engine/scene/Templates.h"

namespace Engine {

void RegisterPhysicsComponents(ComponentTypes& types) { types.AddAll<PhysicsSpace, SolidDisc, SolidBox>(); }

}  // namespace Engine
