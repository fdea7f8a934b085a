/*
 * Declares the one call that adds the motion components to a registry.
 */
#pragma once

namespace Engine {

class ComponentTypes;

void RegisterMotionComponents(ComponentTypes& types);

}  // namespace Engine
