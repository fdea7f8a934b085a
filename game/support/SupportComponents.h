/*
 * Declares the call that enters the help's components in the engine's registry. The registry is
 * only named here, so callers don't pull in the engine's templates.
 */
#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Rivoze::Support {

void RegisterSupportComponents(Engine::ComponentTypes& types);

}  // namespace Rivoze::Support
