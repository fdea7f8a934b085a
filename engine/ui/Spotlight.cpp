/*
 * Lays a dark rectangle over the screen and leaves chosen places bright. Windows are cut out of
 * the dark, while things are drawn a second time on top of it. Darken and Lighten switch the
 * blocking of touches at once and let the opacity follow by a tween. Hit tests and drawing both
 * read the same Lit, so what looks open can be touched too.
 */
#include "engine/ui/Spotlight.h"

#include <algorithm>

#include "engine/ui/Element.h"

namespace Engine {

std::vector<Rect> Lit::Areas() const {
    std::vector<Rect> areas = windows;
    for (const Handle<SceneObject>& thing : things) {
        // Things are handles that may have become empty; those add no area.
        if (thing) areas.push_back(Element::AreaOf(*thing));
    }
    return areas;
}

void Spotlight::Darken(Lit newLit) {
    LookAt(std::move(newLit));
    // Touches are blocked from the first moment, not only once the fade is over.
    takesHits = isDark = true;
    Fade(0.66f);
}

void Spotlight::Lighten() {
    takesHits = isDark = false;
    Fade(0);
}

void Spotlight::Fade(float opacity) {
    constexpr float seconds = 0.2f;
    Tweens& tweens = Tweens::Current();
    // Two fades would both write the opacity. The new one starts from the present opacity, so
    // turning round halfway makes no jump.
    tweens.Cancel(fade);
    fade = tweens.Value(
        color.a, opacity, seconds, [this](float alpha) { SetAlpha(alpha); }, this);
}

bool Spotlight::IsHit(Vec2 point) const {
    if (!Graphic::IsHit(point)) return false;
    // When not dark, the lit places don't count: if hits are taken nevertheless, the whole
    // rectangle takes them.
    if (!isDark) return true;
    // The point comes in this object's space, but windows and things are compared in the world's.
    const Vec3 world = Object().WorldPlacement().Point(point);
    const auto isOpen = [&](const Rect& window) { return window.Contains(world.Flat()); };
    const auto isTouched = [&](const Handle<SceneObject>& thing) {
        return thing && Element::HitIn(*thing, world);
    };
    return std::ranges::none_of(lit.windows, isOpen) && std::ranges::none_of(lit.things, isTouched);
}

void Spotlight::DrawWindows(const Brush& brush) const {
    const Sprite& picture = Sprites::Current().Get(shape);
    const Placement& place = Object().WorldPlacement();
    const Placement toOwn = place.Inverse();
    for (const Rect& window : lit.windows) {
        // Two opposite corners are enough as long as this object isn't turned against the world's
        // axes.
        const Vec3 low = toOwn.Point({window.x, window.y}),
                   high = toOwn.Point({window.Right(), window.Top()});
        brush.list.AddSliced(place, {low.x, low.y, high.x - low.x, high.y - low.y}, picture, {}, borderScale);
    }
}

void Spotlight::DrawThing(const SceneObject& thing, const Brush& brush) const {
    if (!thing.IsActive()) return;
    if (!glow.Empty()) {
        // So that it looks out as far on all sides.
        const Rect area = UiRect::Of(thing)->LocalRect();
        // A thing of 200 by 100 gets a glow that reaches 55 beyond each edge.
        const float reach = 0.55f * std::min(area.width, area.height);
        // The opacity of the dark is a factor too, so the glow fades in and out with it.
        const Ink ink{glowColor.WithAlpha(glowColor.a * color.a * brush.opacity), true};
        brush.list.AddPicture(thing.WorldPlacement(), Insets{reach, reach, reach, reach}.Around(area),
                              Sprites::Current().Get(glow), ink);
    }
    // Comes after the glow, which would otherwise cover the thing.
    Element::DrawAgain(thing, brush.list);
}

void Spotlight::Draw(const Brush& brush) const {
    if (color.a <= 0) return;
    const bool isOpen = !lit.windows.empty();
    // The group keeps the cutting to the dark alone; without it, the windows would also cut what
    // was drawn before.
    if (isOpen && !brush.list.BeginGroup(brush.list.Clip())) return;
    const Sprite& white = Sprites::Current().Get("ui/white");
    // All four corners use the middle of the white picture, so no neighbour on its page bleeds in
    // at the edges.
    const Vec2 middle = white.OnPage({0.5f, 0.5f});
    const Rect area = GetRect().LocalRect();
    brush.list.AddQuad(
        Object().WorldPlacement(),
        {Vec2{area.x, area.y}, {area.x, area.Top()}, {area.Right(), area.Top()}, {area.Right(), area.y}},
        {middle, middle, middle, middle}, white.page, {color.WithAlpha(color.a * brush.opacity)});
    if (isOpen) {
        brush.list.SetMask({DrawList::Mask::Mode::Cut});
        DrawWindows(brush);
        // The mask has to be back to normal before the group ends, or later drawing would cut as
        // well.
        brush.list.SetMask({});
        brush.list.EndGroup();
    }
    // Drawn after the group has ended, so that no window cuts a hole into a thing.
    for (const Handle<SceneObject>& thing : lit.things) {
        if (thing) DrawThing(*thing, brush);
    }
}

}  // namespace Engine
