/*
 * Hands the drawing components to ComponentTypes in one call. They are named as template
 * arguments, so their headers are included here, and a further one needs its type in the list as
 * well as its header.
 */
#include "engine/draw/DrawComponents.h"

#include "engine/draw/CameraShake.h"
#include "engine/draw/CutOutFigure.h"
#include "engine/draw/ExpectedPictures.h"
#include "engine/draw/MasterShaderTexRotation.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/PerspectiveCamera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/TiledPicture.h"
#include "engine/scene/Templates.h"

namespace Engine {

void RegisterDrawComponents(ComponentTypes& types) {
    types.AddAll<Camera, CameraShake, MasterShaderTexRotation, MeshRenderer, PerspectiveCamera, CutOutFigure,
                 ExpectedPictures, ParticleSystem, ParticleTarget, SortingGroup, SpriteRenderer,
                 TiledPicture>();
}

}  // namespace Engine
