#pragma once

#include <optional>
#include <span>

#include "engine/draw/DrawList.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRect.h"

namespace Engine {

// What draws the elements of a canvas.
struct Brush {
    DrawList& list;
    // Of all the groups around what is drawn.
    float opacity = 1;
};

// A component that has a say in how its object and what lies below it is seen and touched. It gives its
// object a rectangle if there is none.
class UiPart : public Component {
public:
    UiRect& GetRect() const { return rect ? *rect : FindRect(); }

    // Where a point of the screen lies in the object's space.
    Vec2 FromScreen(Vec2 pixel) const;

    // Drawn before all that lies below.
    virtual void Draw(const Brush&) const {}
    // Changes what the parts of the object have drawn.
    virtual void ModifyMesh(std::span<DrawList::Vertex>, const Brush&) const {}
    // Of the object and all below it.
    virtual float Opacity() const { return 1; }
    // Whether nothing shines through from below it all while it fades.
    virtual bool FadesAsOne() const { return false; }
    // Where in the object's space it and all below it can be seen and touched; none: everywhere.
    virtual std::optional<Rect> Window() const { return std::nullopt; }

    // Whether what it draws is a shape that cuts all below the object.
    virtual bool IsShape() const { return false; }

    // Whether pointers reach the object and what lies below it.
    virtual bool IsOpenToPointers() const { return true; }
    // Whether a pointer at a point of the object's space touches it, so that nothing behind it is reached.
    virtual bool IsHit(Vec2) const { return false; }

    // Subclasses that override these call them.
    void WhenEnabled() override;
    void WhenDisabled() override;

protected:
    // Its rectangle may have to follow what it shows.
    void ContentChanged() { GetRect().ContentChanged(); }

private:
    UiRect& FindRect() const;

    mutable UiRect* rect = nullptr;
};

}  // namespace Engine
