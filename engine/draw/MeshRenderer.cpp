/*
 * Lists the body on the stage while it is enabled and gathers its look into plain data on request.
 */
#include "engine/draw/MeshRenderer.h"

#include "engine/draw/Stage.h"

namespace Engine {

void MeshRenderer::WhenEnabled() { Stage::Current().bodies.push_back(this); }
// Removes the pointer that enabling put there, so that the stage keeps none to a disabled body.
void MeshRenderer::WhenDisabled() { std::erase(Stage::Current().bodies, this); }

ModelView::Model MeshRenderer::Model() const {
    ModelView::Model model;
    model.mesh = Meshes::Current().Get(shape, size);
    model.place = Object().WorldPlacement();
    model.color = color;
    if (!sprite.Empty()) model.picture = Sprites::Current().Get(sprite);
    model.shine = shine;
    return model;
}

}  // namespace Engine
