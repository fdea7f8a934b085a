#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Service.h"
#include "engine/draw/DrawList.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Something that is seen. Of two, the one with the higher layer lies on top, then the one with the higher
// order, then the one nearer to the camera, then the one that came later into the game.
class Drawable : public Component {
public:
    static auto Fields() { return Members<&Drawable::layer, &Drawable::order>(); }

    int layer = 0;
    int order = 0;

    virtual void Draw(DrawList& list) const = 0;

    // Subclasses that override these call them.
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    friend class Stage;
    friend class DrawOrder;

    std::uint32_t arrival = 0;  // when it was first seen, counted over all drawables
    std::uint32_t place = 0;    // in the stage's list
};

// Drawables that are sorted among themselves.
class DrawOrder {
public:
    void Clear() { entries.clear(); }
    bool IsEmpty() const { return entries.empty(); }
    void Add(Drawable& drawable) { entries.push_back({0, 0, &drawable}); }
    // Calls `draw` for each, from the lowest to the topmost.
    template <class DrawOne>
    void ForEach(DrawOne&& draw) {
        Sort();
        for (const Entry& entry : entries) draw(*entry.drawable);
    }
    // Those of one object, as they came.
    template <class DrawOne>
    void ForEachOf(const SceneObject& object, DrawOne&& draw) const {
        for (const Entry& entry : entries) {
            if (&entry.drawable->Object() == &object) draw(*entry.drawable);
        }
    }

private:
    struct Entry {
        std::uint64_t rank, nearness;
        Drawable* drawable;
    };
    void Sort();

    std::vector<Entry> entries;
};

// Gives all drawables on its object and below one place among the others, and sorts them by their own orders
// within it. Groups may hold groups. Subclasses may lay down what they hold in another way.
class SortingGroup : public Drawable {
public:
    void Draw(DrawList& list) const override;

    void WhenEnabled() override;
    void WhenDisabled() override;

protected:
    DrawOrder& Held() const { return held; }
    // Whether it is in charge of a drawable below it.
    virtual bool Holds(const Drawable&) const { return true; }

private:
    friend class Stage;
    mutable DrawOrder held;
};

class MeshRenderer;

// Looks at the world from one side, without perspective: `height` world units fill the screen's reference
// height, and its object stands in the middle. The first in play is the main camera.
class Camera : public Component {
public:
    static auto Fields() { return Members<&Camera::height>(); }

    float height = 19.2f;

    static Camera* Main();
    // From the world to the screen. A scene without a camera is seen as by a new one in its middle.
    static Placement MainView();
    Placement WorldToScreen() const;
    Vec2 ScreenToWorld(Vec2 pixel) const;

    void WhenEnabled() override;
    void WhenDisabled() override;
};

// Everything that is seen, put in order and drawn into a list when somebody looks. A game that nobody watches
// spends nothing on it.
class Stage : public Service<Stage> {
public:
    // As the main camera sees it.
    void Draw(DrawList& list);

    // Seen by perspective cameras alone.
    const std::vector<MeshRenderer*>& Bodies() const { return bodies; }

private:
    friend class MeshRenderer;
    friend class Drawable;
    friend class SortingGroup;
    friend class Camera;

    void Add(Drawable& drawable);
    void Remove(Drawable& drawable);
    void Arrange();

    std::vector<Drawable*> drawables;
    std::vector<MeshRenderer*> bodies;
    std::vector<Camera*> cameras;
    DrawOrder order;
    int groups = 0;
    std::uint32_t arrivals = 0;
    // Whether drawables came or went since they were last put in order, and the world's tree at that time.
    bool isStale = false;
    std::uint64_t arrangedTree = 0;
};

}  // namespace Engine
