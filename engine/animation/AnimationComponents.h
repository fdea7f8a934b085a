#pragma once

namespace Engine {

class ComponentTypes;

void RegisterAnimationComponents(ComponentTypes& types);

}  // namespace Engine
