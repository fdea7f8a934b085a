#pragma once

#include "engine/draw/DrawList.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// What others do with an object that a canvas shows.
namespace Element {

// What its rectangle covers of the world, also when it is mirrored.
Rect AreaOf(const SceneObject& element);

// What of it a finger at a place in the world would touch, if nothing else lay there.
SceneObject* HitIn(SceneObject& element, Vec3 world);

// Draws it once more, with all that lies below it, where it stands.
void DrawAgain(const SceneObject& element, DrawList& list);

}  // namespace Element
}  // namespace Engine
