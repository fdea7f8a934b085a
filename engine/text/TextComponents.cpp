/*
 * Adds the components CurvedText and TextMesh to the given types in one call.
 */
#include "engine/text/TextComponents.h"

#include "engine/scene/Templates.h"
#include "engine/text/CurvedText.h"
#include "engine/text/TextMesh.h"

namespace Engine {

void RegisterTextComponents(ComponentTypes& types) { types.AddAll<CurvedText, TextMesh>(); }

}  // namespace Engine
