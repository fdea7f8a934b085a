#include "engine/draw/DrawComponents.h"

#include "engine/draw/CutOutFigure.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Templates.h"

namespace Engine {

void RegisterDrawComponents(ComponentTypes& types) {
    types.AddAll<Camera, CutOutFigure, ParticleSystem, SortingGroup, SpriteRenderer>();
}

}  // namespace Engine
