/*
 * Lets others register the text components without knowing their classes.
 */
#pragma once

namespace Engine {

class ComponentTypes;

void RegisterTextComponents(ComponentTypes& types);

}  // namespace Engine
