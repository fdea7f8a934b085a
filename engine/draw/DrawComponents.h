/*
 * Declares the registration of the drawing components without including their headers.
 */
#pragma once

namespace Engine {

class ComponentTypes;

void RegisterDrawComponents(ComponentTypes& types);

}  // namespace Engine
