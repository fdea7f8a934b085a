#pragma once

namespace Engine {

class ComponentTypes;

// Lets data name the components of the interface.
void RegisterUiComponents(ComponentTypes& types);

}  // namespace Engine
