/*
 * Declares the call that adds the localization's component to a registry.
 */
#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Vuderaz::Localization {

void RegisterLocalizationComponents(Engine::ComponentTypes& types);

}  // namespace Vuderaz::Localization
