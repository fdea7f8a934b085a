/*
 * Describes a solid body by plain fields. The setters only store a value; nothing is built until
 * Model is called, which reads the fields as they are at that moment, so a change needs no further
 * notice.
 */
#pragma once

#include "engine/core/Name.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Models.h"
#include "engine/scene/Looks.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A solid body, seen by every PerspectiveCamera.
class MeshRenderer : public Component, public HasColor, public HasSprite {
public:
    static auto Fields() {
        return Members<&MeshRenderer::shape, &MeshRenderer::size, &MeshRenderer::color, &MeshRenderer::sprite,
                       &MeshRenderer::shine>();
    }

    MeshShape shape = MeshShape::Box;
    // The whole extent, not half of it: 1 reaches from -0.5 to 0.5 about the origin.
    Vec3 size{1, 1, 1};
    Color color;
    // On its upper and lower side.
    Name sprite;
    float shine = 0.3f;

    Color GetColor() const override { return color; }
    void SetColor(Color newColor) override { color = newColor; }
    void SetSprite(Name newSprite) override { sprite = newSprite; }

    ModelView::Model Model() const;

    void WhenEnabled() override;
    void WhenDisabled() override;
};

}  // namespace Engine
