#pragma once

#include "engine/draw/Stage.h"
#include "engine/ui/UiRect.h"

namespace Engine {

struct Brush;

// Draws its object and all that lies below it in the order of the tree. One below another canvas is a part of
// it that has an order of its own: a dialog, a hint above everything.
//
// A canvas on the screen fills it and is as large in units as the layouts are: 1080 wide on a phone. In the
// world it stands where the main camera looks, so that its elements lie, by their positions, over what they
// are seen to lie over: a prize can fly from the scene to a counter. A canvas in the scene stands where its
// object does.
class Canvas final : public SortingGroup, public HasContentSize {
public:
    static auto Fields() { return Drawable::Fields() + Members<&Canvas::inScene, &Canvas::takesHits>(); }

    // Above the layers of the scene, unless told otherwise.
    static constexpr int interfaceLayer = 100;
    Canvas() { layer = interfaceLayer; }

    bool inScene = false;
    // Whether its elements can be touched.
    bool takesHits = true;

    // The outermost one around it, or itself.
    const Canvas& Root() const;
    bool IsRoot() const { return &Root() == this; }
    // Pixels for one of its units.
    float Scale() const;

    Vec2 ToScreen(Vec3 world) const { return Root().View().Point(world).Flat(); }
    Vec3 ToWorld(Vec2 pixel) const;

    // The topmost object under a pixel that takes hits.
    SceneObject* ObjectAt(Vec2 pixel) const;

    // Puts it before the main camera. Done whenever the camera or the screen changes.
    void Fit();

    float ContentWidth() const override;
    float ContentHeight(float width) const override;
    void Draw(DrawList& list) const override;
    // What an object shows besides the parts of its rectangle: particles, figures.
    void DrawOthers(const SceneObject& object, const Brush& brush) const;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

protected:
    // Other canvases have orders of their own.
    bool Holds(const Drawable& drawable) const override;

private:
    friend class Interface;

    // From the world to the screen.
    Placement View() const;

    UiRect* rect = nullptr;
    std::uint32_t arrival = 0;  // counted over all canvases
};

// Decides how large the units of a canvas on the screen are when the screen has other proportions than the
// layouts.
class CanvasScaler : public Component {
public:
    static auto Fields() { return Members<&CanvasScaler::weight>(); }

    // 0 keeps the layouts' width, 1 their height. Without a scaler, a canvas keeps what fits the screen.
    float Weight() const { return weight; }
    void SetWeight(float newWeight);

    float Scale() const;

private:
    float weight = 0;
};

// Its rectangle keeps clear of notches and rounded corners.
class SafeArea : public Component {
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    void Fit();

    Subscription screenResized = 0;
};

}  // namespace Engine
