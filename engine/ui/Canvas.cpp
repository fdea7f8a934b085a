/*
 * Draws trees of interface objects and finds which of them lies under a pixel. Drawing goes from
 * Canvas::Draw through Element::DrawAgain, which gathers opacity and windows from above, into
 * DrawTree, where an object's parts come before its children. FindHit walks the same tree
 * backwards, so that what was drawn last is found first. Both turn back at an object that has
 * started another canvas. Pixels and the world are joined by the view of the outermost canvas, so
 * nested canvases share its scale.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/Element.h"
#include "engine/ui/Interface.h"
#include "engine/ui/UiPart.h"

namespace Engine {
namespace {

// What covers a rectangle of one space in another, level with its axes.
Rect Cover(const Placement& place, Rect rect) {
    // All four corners count, as the space may be turned: a square of side 1 turned by 45 degrees
    // is covered by one of about 1.41.
    const Vec3 corners[] = {place.Point({rect.x, rect.y}), place.Point({rect.x, rect.Top()}),
                            place.Point({rect.Right(), rect.y}), place.Point({rect.Right(), rect.Top()})};
    const auto [left, right] = std::ranges::minmax(corners, {}, &Vec3::x);
    const auto [bottom, top] = std::ranges::minmax(corners, {}, &Vec3::y);
    return {left.x, bottom.y, right.x - left.x, top.y - bottom.y};
}

void DrawParts(const SceneObject& object, const UiRect& rect, const Brush& brush) {
    // The second pass begins only when all parts have drawn, so each ModifyMesh gets the vertices
    // of the whole object, but none drawn before it.
    const std::size_t drawnBefore = brush.list.Vertices().size();
    for (const UiPart* part : rect.Parts()) World::Guard(object, [&] { part->Draw(brush); });
    for (const UiPart* part : rect.Parts()) part->ModifyMesh(brush.list.VerticesFrom(drawnBefore), brush);
}

void DrawTree(const SceneObject& object, Brush brush, const Canvas* canvas);

void DrawChildren(const SceneObject& object, const Brush& brush, const Canvas* canvas) {
    if (brush.opacity <= 0) return;
    canvas->DrawOthers(object, brush);
    for (const auto& child : object.Children()) DrawTree(*child, brush, canvas);
}

// Draws an object and what lies below it within its own picture.
void DrawShape(const SceneObject& object, const UiRect& rect, const Brush& brush, const Canvas* canvas) {
    DrawList& list = brush.list;
    // The parts are drawn here to be seen, and once more in EndGroupWithin to give the children
    // their shape.
    DrawParts(object, rect, brush);
    if (brush.opacity <= 0) return;
    if (!list.BeginGroup(Cover(list.View() * object.WorldPlacement(), rect.LocalRect()))) return;
    DrawChildren(object, brush, canvas);
    list.EndGroupWithin([&] { DrawParts(object, rect, brush); });
}

// Draws one object and what lies below it, as far as it belongs to the same canvas.
void DrawTree(const SceneObject& object, Brush brush, const Canvas* canvas) {
    if (!object.IsActive()) return;
    const UiRect* rect = UiRect::Of(object);
    if (!rect) return DrawChildren(object, brush, canvas);
    if (rect->StartedCanvas() && rect->StartedCanvas() != canvas) return;
    DrawList& list = brush.list;
    int windows = 0;
    bool isShape = false;
    std::optional<float> fading;
    for (const UiPart* part : rect->Parts()) {
        const float opacity = part->Opacity();
        // Such a part has the object and its children drawn into a group that fades as a whole, so
        // that they don't show through each other. At 0 or 1 there is nothing to blend, and the
        // plain way will do.
        if (part->FadesAsOne() && opacity > 0 && opacity < 1) {
            fading = opacity;
        } else {
            // The brush is a copy, so this reaches the children but not the siblings: 0.5 within
            // 0.5 draws at 0.25.
            brush.opacity *= opacity;
        }
        isShape |= part->IsShape();
        const std::optional<Rect> window = part->Window();
        if (!window) continue;
        list.PushClip(Cover(list.View() * object.WorldPlacement(), *window));
        ++windows;
    }
    if (!fading || list.BeginGroup(list.Clip())) {
        if (isShape) {
            DrawShape(object, *rect, brush, canvas);
        } else {
            DrawParts(object, *rect, brush);
            DrawChildren(object, brush, canvas);
        }
        if (fading) list.EndGroup(*fading);
    }
    while (windows-- > 0) list.PopClip();
}

// One closed part, or one window that misses the point, shuts out the object with all below it.
// Without parts everything passes.
bool LetsThrough(const SceneObject& object, const UiRect& rect, Vec3 world) {
    return std::ranges::all_of(rect.Parts(), [&](const UiPart* part) {
        if (!part->IsOpenToPointers()) return false;
        const std::optional<Rect> window = part->Window();
        return !window || window->Contains(object.WorldPlacement().Inverse().Point(world).Flat());
    });
}

SceneObject* FindHit(SceneObject& object, Vec3 world, const Canvas* canvas) {
    if (!object.IsActive()) return nullptr;
    // Every point would lie within something that is still growing out of nothing.
    if (Cross(object.WorldPlacement().right, object.WorldPlacement().up) == Vec3()) return nullptr;
    const UiRect* rect = UiRect::Of(object);
    if (rect && rect->StartedCanvas() && rect->StartedCanvas() != canvas) return nullptr;
    if (rect && !LetsThrough(object, *rect, world)) return nullptr;
    const auto& children = object.Children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (SceneObject* hit = FindHit(**child, world, canvas)) return hit;
    }
    // An object without parts can't be hit itself, though its children above could.
    if (!rect || rect->Parts().empty()) return nullptr;
    const Vec2 point = object.WorldPlacement().Inverse().Point(world).Flat();
    const bool isHit =
        std::ranges::any_of(rect->Parts(), [&](const UiPart* part) { return part->IsHit(point); });
    return isHit ? &object : nullptr;
}

}  // namespace

void Canvas::WhenCreated() {
    rect = UiRect::Of(Object());
    if (!rect) rect = &Object().Add<UiRect>();
    static std::uint32_t arrivals = 0;
    arrival = ++arrivals;
}

void Canvas::WhenEnabled() {
    SortingGroup::WhenEnabled();
    rect->StartCanvas(this);
    Interface::Current().Add(*this);
    if (IsRoot()) {
        Fit();
    } else {
        // A nested canvas takes the layer that its outermost one has at this moment.
        layer = Root().layer;
    }
}

void Canvas::WhenDisabled() {
    SortingGroup::WhenDisabled();
    rect->StartCanvas(nullptr);
    Interface::Current().Remove(*this);
}

// Goes all the way up, and the last canvas found wins. Disabled ones have taken themselves off
// their rects and are passed over.
const Canvas& Canvas::Root() const {
    const Canvas* outermost = this;
    for (const SceneObject* at = Object().Parent(); at; at = at->Parent()) {
        const UiRect* above = UiRect::Of(*at);
        if (above && above->StartedCanvas()) outermost = above->StartedCanvas();
    }
    return *outermost;
}

// --- The screen

float Canvas::Scale() const {
    const CanvasScaler* scaler = Get<CanvasScaler>();
    return scaler ? scaler->Scale() : Screen::Current().Scale();
}

// In units of the layouts: 1920 pixels at a scale of 1.5 are 1280.
float Canvas::ContentWidth() const { return Screen::Current().Size().x / Root().Scale(); }
float Canvas::ContentHeight(float) const { return Screen::Current().Size().y / Root().Scale(); }

void Canvas::Fit() {
    if (inScene) return;
    const Placement lens = Camera::MainView();
    // The lens turns world units into pixels. With 100 pixels to a unit and a scale of 2 the size
    // is 0.02, so one layout unit fills 2 pixels.
    const float size = Scale() / lens.right.x;
    Object().SetLocalScale({size, size, 1});
    const Vec3 middle = lens.Inverse().Point(Screen::Current().Size() / 2);
    Object().SetPosition({middle.x, middle.y, Object().Position().z});
    rect->Invalidate();
}

Placement Canvas::View() const {
    if (inScene) return Camera::MainView();
    // Whatever the camera has done since, the canvas keeps to the screen.
    const float scale = Scale();
    const Rect area = rect->LocalRect();
    // Puts the lower left corner of the canvas at pixel 0: with its left edge at -640 and a scale
    // of 1.5, everything moves right by 960.
    const Placement toScreen{{scale, 0, 0}, {0, scale, 0}, {0, 0, 1}, {-area.x * scale, -area.y * scale}};
    return toScreen * Object().WorldPlacement().Inverse();
}

Vec3 Canvas::ToWorld(Vec2 pixel) const {
    const Vec3 world = Root().View().Inverse().Point(pixel);
    // A pixel has no depth, so the point is put at that of this canvas.
    return {world.x, world.y, Object().Position().z};
}

// --- Drawing and touching

void Canvas::Draw(DrawList& list) const {
    const Placement before = list.View();
    list.SetView(Root().View());
    Element::DrawAgain(Object(), list);
    list.SetView(before);
}

// Other drawables are held and drawn by DrawOthers at their object's turn. A nested canvas isn't,
// just as DrawTree leaves it out.
bool Canvas::Holds(const Drawable& drawable) const { return !dynamic_cast<const Canvas*>(&drawable); }

void Canvas::DrawOthers(const SceneObject& object, const Brush& brush) const {
    if (Held().IsEmpty()) return;
    // Drawables get only the list, not the brush, so the opacity goes there, and back to 1 for the
    // parts that follow.
    brush.list.SetOpacity(brush.opacity);
    Held().ForEachOf(
        object, [&](const Drawable& drawable) { World::Guard(object, [&] { drawable.Draw(brush.list); }); });
    brush.list.SetOpacity(1);
}

SceneObject* Canvas::ObjectAt(Vec2 pixel) const {
    if (!takesHits) return nullptr;
    return Element::HitIn(Object(), ToWorld(pixel));
}

// --- For others

Rect Element::AreaOf(const SceneObject& element) {
    // The element must have a UiRect.
    return Cover(element.WorldPlacement(), UiRect::Of(element)->LocalRect());
}

// FindHit looks only from the element downwards, so whatever closes or cuts off its ancestors is
// asked first.
SceneObject* Element::HitIn(SceneObject& element, Vec3 world) {
    for (const SceneObject* at = element.Parent(); at; at = at->Parent()) {
        const UiRect* above = UiRect::Of(*at);
        if (above && !LetsThrough(*at, *above, world)) return nullptr;
    }
    return FindHit(element, world, element.GetInParents<Canvas>());
}

void Element::DrawAgain(const SceneObject& element, DrawList& list) {
    Brush brush{list};
    int windows = 0;
    // Groups and masks around it hold for it too, though it is drawn at another time.
    for (const SceneObject* at = element.Parent(); at; at = at->Parent()) {
        const UiRect* above = UiRect::Of(*at);
        if (!above) continue;
        for (const UiPart* part : above->Parts()) {
            brush.opacity *= part->Opacity();
            const std::optional<Rect> window = part->Window();
            if (!window) continue;
            list.PushClip(Cover(list.View() * at->WorldPlacement(), *window));
            ++windows;
        }
    }
    if (brush.opacity > 0) DrawTree(element, brush, element.GetInParents<Canvas>());
    while (windows-- > 0) list.PopClip();
}

// --- Other proportions

void CanvasScaler::SetWeight(float newWeight) {
    weight = newWeight;
    // A canvas that isn't in play is left alone.
    if (Canvas* canvas = Get<Canvas>(); canvas && canvas->IsInPlay()) canvas->Fit();
}

float CanvasScaler::Scale() const {
    const Vec2 size = Screen::Current().Size();
    const float byWidth = size.x / Screen::reference.x, byHeight = size.y / Screen::reference.y;
    // Halfway between twice and half as large lies the same size, not one and a quarter.
    return byWidth * std::pow(byHeight / byWidth, weight);
}

void SafeArea::WhenEnabled() {
    screenResized = Screen::Current().resized.Subscribe([this] { Fit(); });
    // The event tells only of later changes, so the first fit is made here.
    Fit();
}

void SafeArea::WhenDisabled() { Screen::Current().resized.Unsubscribe(screenResized); }

void SafeArea::Fit() {
    const Canvas* canvas = Object().GetInParents<Canvas>();
    UiRect* const rect = UiRect::Of(Object());
    if (!canvas || !rect) return;
    const Screen& screen = Screen::Current();
    const Rect safe = screen.SafeArea();
    const float scale = canvas->Root().Scale();
    // Margins from left, top, right and bottom, with y running upwards. On a screen 2000 high, a
    // safe area from 60 to 1900 at a scale of 2 leaves 50 at the top and 30 at the bottom.
    rect->Fill({safe.x / scale, (screen.Size().y - safe.Top()) / scale,
                (screen.Size().x - safe.Right()) / scale, safe.y / scale});
}

}  // namespace Engine
