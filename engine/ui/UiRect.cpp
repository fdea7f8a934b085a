/*
 * Keeps a rectangle's place and size in step with its anchors, its content and the rectangle
 * above. Setters of size, anchors and pivot call Invalidate, which marks the rectangle and hands
 * the first one outside a group to UiLayout. The next Refresh calls LayWithinParent there, and Lay
 * carries the size down to the children, through a LayoutGroup where there is one. Getters refresh
 * first, while the layout itself reads the fields directly. The field laidIn remembers where the
 * last layout took place, so that a group hears of a child that leaves.
 */
#include "engine/ui/UiRect.h"

#include "engine/data/ReadData.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/UiLayout.h"
#include "engine/ui/UiPart.h"

namespace Engine {
namespace {

Vec2 Between(Vec2 from, Vec2 to, Vec2 share) { return from + (to - from) * share; }

}  // namespace

UiRect::~UiRect() {
    // UiLayout keeps bare pointers, so a listed rectangle has to take itself off the list.
    if (isListed && UiLayout::Exists()) UiLayout::Current().Forget(*this);
}

// --- In data

void ReadFrom(const Json& json, UiRect& rect) {
    DataReader::Expect(json.is_object(), "an object belongs here");
    DataReader::Expect(rect.Object().Components().front().get() == &rect,
                       "this belongs before the object's other components");
    const DataReader reader;
    const auto read = [&](const char* key, auto&& take) {
        if (json.contains(key)) DataReader::Within(key, [&] { take(json[key]); });
    };
    for (const auto& [key, value] : json.items()) {
        static constexpr std::array known{"anchor", "at", "size", "least", "pivot", "fill", "share", "free"};
        if (std::ranges::find(known, std::string_view(key)) == known.end())
            throw DataError("nothing of this name exists", key);
    }
    // The order here counts, not the one in the data: `fill` replaces anchors, size and position,
    // and needs the pivot for that.
    read("pivot", [&](const Json& value) { reader.Read(value, rect.pivot); });
    read("least", [&](const Json& value) { reader.Read(value, rect.least); });
    read("share", [&](const Json& value) { reader.Read(value, rect.share); });
    read("free", [&](const Json& value) { reader.Read(value, rect.isFree); });
    read("anchor", [&](const Json& value) {
        if (value.is_array() && value.size() == 4) {
            const auto corners = ReadAs<Rect>(value);
            // The four numbers are two corners, so width and height of the Rect carry the second:
            // [0, 0, 1, 0] gives (0, 0) and (1, 0), the lower edge.
            rect.anchorMin = {corners.x, corners.y};
            rect.anchorMax = {corners.width, corners.height};
        } else {
            reader.Read(value, rect.anchorMin);
            rect.anchorMax = rect.anchorMin;
        }
    });
    read("size", [&](const Json& value) {
        const auto length = [&](const Json& one, float& given, bool& fits) {
            fits = one == "content";
            if (!fits) reader.Read(one, given);
        };
        const bool isPair = value.is_array();
        DataReader::Expect(!isPair || value.size() == 2, "two numbers belong here: [width, height]");
        // A single value holds for both sides.
        length(isPair ? value[0] : value, rect.given.x, rect.fitsWidth);
        length(isPair ? value[1] : value, rect.given.y, rect.fitsHeight);
    });
    read("at", [&](const Json& value) { rect.SetAnchoredPosition(ReadAs<Vec2>(value)); });
    read("fill", [&](const Json& value) { rect.Fill(ReadAs<Insets>(value)); });
}

// --- The tree

UiRect* UiRect::Of(const SceneObject& object) {
    for (const auto& component : object.Components()) {
        // Comparing the exact kind is enough, as UiRect is final.
        if (&component->Kind() == &KindOf<UiRect>()) return static_cast<UiRect*>(component.get());
    }
    return nullptr;
}

UiRect* UiRect::Parent() const {
    const SceneObject* above = Object().Parent();
    return above ? Of(*above) : nullptr;
}

bool UiRect::IsInGroup() const {
    return !isFree && Parent() && Object().Parent()->Get<LayoutGroup>() != nullptr;
}

void UiRect::WhenEnabled() {
    // Most were laid out together with what lies above them, before they were created.
    if (laidIn && laidIn == Parent()) return LetHiddenLeave();
    if (!IsInGroup()) return LayWithinParent();
    // Its place has to wait for the group, but what it holds is there at once.
    laidIn = Parent();
    const float width = OwnWidth();
    Lay({width, OwnHeight(width)});
    Parent()->Invalidate();
}

// The group above them reserved no room for good: Leave makes it arrange itself again without
// them.
void UiRect::LetHiddenLeave() {
    // Those that were hidden before they came into play hear nothing of it themselves.
    for (const auto& child : Object().Children()) {
        UiRect* rect = child->IsActiveSelf() ? nullptr : Of(*child);
        if (rect && rect->laidIn == this) rect->Leave();
    }
}

// If only something above was hidden, the object itself is still active and keeps its room.
void UiRect::WhenDisabled() {
    if (!Object().IsActiveSelf()) Leave();
}

// At this point laidIn is still the old parent, so Leave tells the old group before the new place
// is laid out.
void UiRect::WhenMovedInTree() {
    if (!laidIn) return;
    Leave();
    if (IsInPlay()) WhenEnabled();
}

void UiRect::Leave() {
    // Its own address in laidIn means that nothing was above, so there is no group to tell.
    if (laidIn && laidIn != this && !isFree && laidIn->Object().Get<LayoutGroup>()) laidIn->Invalidate();
    laidIn = nullptr;
}

void UiRect::FindParts() {
    parts.clear();
    for (const auto& component : Object().Components()) {
        UiPart* const own = CastTo<UiPart>(*component);
        if (own && own->IsInPlay()) parts.push_back(own);
    }
}

// --- Where it is

Vec2 UiRect::Size() const {
    UiLayout::Current().Refresh();
    return size;
}

Rect UiRect::LocalRect() const {
    UiLayout::Current().Refresh();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

std::array<Vec3, 4> UiRect::WorldCorners() const {
    const Rect rect = LocalRect();
    const Placement& place = Object().WorldPlacement();
    return {place.Point({rect.x, rect.y}), place.Point({rect.x, rect.Top()}),
            place.Point({rect.Right(), rect.Top()}), place.Point({rect.Right(), rect.y})};
}

Vec2 UiRect::AnchoredPosition() const {
    if (UiLayout::Exists()) UiLayout::Current().Refresh();
    return Object().LocalPosition().Flat() - origin;
}

// --- Where it shall be

void UiRect::SetWidth(float width) {
    const UiRect* parent = Parent();
    // `given` holds what exceeds the room between the anchors: anchored from 0 to 1 in a parent
    // 400 wide, a width of 352 is stored as -48.
    given.x = width - (parent ? (anchorMax.x - anchorMin.x) * parent->Size().x : 0);
    fitsWidth = false;
    Invalidate();
}

void UiRect::SetHeight(float height) {
    const UiRect* parent = Parent();
    given.y = height - (parent ? (anchorMax.y - anchorMin.y) * parent->Size().y : 0);
    fitsHeight = false;
    Invalidate();
}

void UiRect::SetAnchoredPosition(Vec2 position) { MoveBy(position - AnchoredPosition()); }

void UiRect::SetAnchors(Spot min, Spot max) {
    anchorMin = min;
    anchorMax = max;
    Invalidate();
}

void UiRect::SetPivot(Spot newPivot) {
    pivot = newPivot;
    Invalidate();
}

void UiRect::Fill(Insets insets) {
    SetAnchors({0, 0}, {1, 1});
    given = insets.Size() * -1;
    // The pivot stands between the two inner corners by its own share. With 40 on the left, 0 on
    // the right and the pivot in the middle, the width is 40 less and x is 20.
    SetAnchoredPosition(Between({insets.left, insets.bottom}, {-insets.right, -insets.top}, pivot));
}

void UiRect::MoveBy(Vec2 way) {
    if (way != Vec2()) Object().SetLocalPosition(Object().LocalPosition() + way);
}

// --- Layout

void UiRect::Invalidate() {
    // One that was never laid out will be when it comes into play.
    if (!laidIn) return;
    // A group's size and places depend on its children, so the mark climbs until a rectangle that
    // is in no group, and that one is listed. It stops early at one already marked, whose way up
    // was marked before.
    for (UiRect* at = this; !at->isDirty; at = at->Parent()) {
        at->isDirty = true;
        if (!at->IsInGroup()) return UiLayout::Current().Add(*at);
    }
}

void UiRect::ContentChanged() {
    if (fitsWidth || fitsHeight) Invalidate();
}

const HasContentSize* UiRect::Content() const {
    // A group goes before other content on the same object.
    if (const LayoutGroup* group = Object().Get<LayoutGroup>()) return group;
    return Object().Get<HasContentSize>();
}

float UiRect::OwnWidth() const {
    if (!fitsWidth) return given.x;
    const HasContentSize* content = Content();
    return std::max(least.x, content ? content->ContentWidth() : 0);
}

// Needs the final width, since the height of content can depend on it.
float UiRect::OwnHeight(float width) const {
    if (!fitsHeight) return given.y;
    const HasContentSize* content = Content();
    return std::max(least.y, content ? content->ContentHeight(width) : 0);
}

Vec2 UiRect::AnchorPoint() const {
    const UiRect* parent = Parent();
    // Measured from the parent's pivot: in a parent 800 high with its pivot in the middle, an
    // anchor at the upper edge lies at y = 400.
    return parent ? (Between(anchorMin, anchorMax, pivot) - parent->pivot) * parent->size : Vec2();
}

void UiRect::LayWithinParent() {
    const Vec2 anchor = AnchorPoint();
    // Moving by the anchor's change keeps the distance to it. If that parent grows to 1000, the
    // anchor goes from 400 to 500 and the object 100 up.
    MoveBy(anchor - origin);
    origin = anchor;

    UiRect* const parent = Parent();
    const Vec2 room = parent ? parent->size : Vec2(), span = anchorMax - anchorMin;
    // Without a span the rectangle has its own width; with a span of 1, a parent 400 wide and -48
    // given, it gets 352.
    const float width = span.x == 0 ? OwnWidth() : span.x * room.x + given.x;
    const float height = span.y == 0 ? OwnHeight(width) : span.y * room.y + given.y;
    UiRect* const place = parent ? parent : this;
    // The exchange stands first so that laidIn is set in each case. With the same parent, no mark
    // and an equal size, the children are left as they are.
    if (std::exchange(laidIn, place) != place || isDirty || size != Vec2{width, height}) Lay({width, height});
}

void UiRect::LayAt(Rect area) {
    laidIn = Parent();
    origin = AnchorPoint();
    // The area starts at its lower left, but the object stands at the pivot: an area of 100 by 40
    // at (10, 20) with the pivot in the middle puts it at (60, 40).
    MoveBy(Vec2{area.x, area.y} + pivot * area.Size() - Object().LocalPosition().Flat());
    if (isDirty || size != area.Size()) Lay(area.Size());
}

void UiRect::Lay(Vec2 newSize) {
    if (newSize != size && resized.HasHandlers()) UiLayout::Current().resized.emplace_back(this);
    // Set before the group and the children are laid out, because they read it.
    size = newSize;
    isDirty = false;
    LayoutGroup* const group = Object().Get<LayoutGroup>();
    if (group) group->Arrange({-pivot.x * size.x, -pivot.y * size.y, size.x, size.y});
    for (const auto& child : Object().Children()) {
        UiRect* const rect = Of(*child);
        if (!rect) continue;
        if (!group || rect->isFree) {
            rect->LayWithinParent();
        } else if (!child->IsActiveSelf()) {
            // There is no room for it yet, also if it is shown again before it comes into play.
            rect->laidIn = nullptr;
        }
    }
}

}  // namespace Engine
