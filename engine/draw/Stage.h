#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Service.h"
#include "engine/draw/DrawList.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Something that is seen. Of two, the one with the higher layer lies on top, then the one with the higher
// order, then the one nearer to the camera, then the later one.
class Drawable : public Component {
public:
    static auto Fields() { return Members<&Drawable::layer, &Drawable::order>(); }

    int layer = 0;
    int order = 0;

    virtual void Draw(DrawList& list) const = 0;

    // Subclasses that override these call them.
    void WhenEnabled() override;
    void WhenDisabled() override;
};

// Gives all drawables below it one place among the others, and sorts them by their own orders within it.
class SortingGroup : public Component {
public:
    static auto Fields() { return Members<&SortingGroup::layer, &SortingGroup::order>(); }

    int layer = 0;
    int order = 0;
};

// Looks at the world from one side, without perspective: `height` world units fill the screen's reference
// height, and its object stands in the middle. The first in play is the main camera.
class Camera : public Component {
public:
    static auto Fields() { return Members<&Camera::height>(); }

    float height = 19.2f;

    static Camera* Main();
    Placement WorldToScreen() const;
    Vec2 ScreenToWorld(Vec2 pixel) const;

    void WhenEnabled() override;
    void WhenDisabled() override;
};

// Everything that is seen, put in order and drawn into a list when somebody looks. A game that nobody watches
// spends nothing on it.
class Stage : public Service<Stage> {
public:
    void Draw(DrawList& list);

private:
    friend class Drawable;
    friend class Camera;

    std::vector<Drawable*> drawables;
    std::vector<Camera*> cameras;
};

}  // namespace Engine
