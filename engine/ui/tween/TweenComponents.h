/*
 * Declares the call that fills both registries, for which forward declarations are enough.
 */
#pragma once

namespace Engine {
class ComponentTypes;
class TimelineTracks;
}  // namespace Engine

namespace Dired::VFX::UITWeen {

void RegisterTweenComponents(Engine::ComponentTypes& types, Engine::TimelineTracks& tracks);

}  // namespace Dired::VFX::UITWeen
