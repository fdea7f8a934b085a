#pragma once

#include <array>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/data/Json.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Spot.h"

namespace Engine {

class Canvas;
class UiPart;

// Something that has a size of its own, which its rectangle can take over.
class HasContentSize {
public:
    virtual ~HasContentSize() = default;
    virtual float ContentWidth() const = 0;
    virtual float ContentHeight(float width) const = 0;
};

// The rectangle that an element of the interface fills, laid out within the rectangle of the object above it.
// In data it stands before the object's other components, and comes in one of these shapes:
//
//     {"anchor": "top", "at": [0, -120], "size": [940, 210]}
//         its middle lies 120 below the middle of the parent's upper edge
//     {"fill": [24, 24, 24, 24]}
//         the parent's rectangle without so much on the left, top, right and bottom
//     {"anchor": [0, 0, 1, 0], "at": [0, 86], "size": [-48, 172]}
//         along the parent's whole lower edge, but 48 shorter
//
// `anchor` is a Spot of the parent, or two of them between which the rectangle stretches; then `size` is what
// it has more than the room between them. `pivot` is the Spot that `at` places, and about which it turns and
// grows: its middle if not given. Without a size, or where one says "content", it is as large as what it
// shows (a picture, a text, or the group that it arranges), but never smaller than `least`. Groups place
// their children themselves; `share` gives a child that part of the room that is left over, and `free` keeps
// it out of the group.
//
// Where its object stands and where the rectangle is are the same thing: moving one moves the other, and a
// change around it keeps the distance from the anchor.
class UiRect final : public Component {
public:
    ~UiRect() override;

    static auto Fields() {
        return Members<&UiRect::anchorMin, &UiRect::anchorMax, &UiRect::pivot, &UiRect::given,
                       &UiRect::fitsWidth, &UiRect::fitsHeight, &UiRect::least, &UiRect::share,
                       &UiRect::isFree, &UiRect::origin, &UiRect::size>();
    }
    friend void ReadFrom(const Json& json, UiRect& rect);

    // That of an object, or none.
    static UiRect* Of(const SceneObject& object);
    UiRect* Parent() const;

    // --- Where it is. Whatever changed before is laid out first.

    Vec2 Size() const;
    // In its object's own space, where the pivot is the origin.
    Rect LocalRect() const;
    // Lower left, upper left, upper right, lower right.
    std::array<Vec3, 4> WorldCorners() const;
    // Of the pivot, from the anchor.
    Vec2 AnchoredPosition() const;

    // --- Where it shall be

    // Whatever its anchors are.
    void SetSize(Vec2 wanted) { SetWidth(wanted.x), SetHeight(wanted.y); }
    void SetWidth(float width);
    void SetHeight(float height);
    void SetAnchoredPosition(Vec2 position);
    void SetAnchors(Spot min, Spot max);
    void SetAnchor(Spot anchor) { SetAnchors(anchor, anchor); }
    void SetPivot(Spot newPivot);
    void Fill(Insets insets = {});

    Spot Pivot() const { return pivot; }

    // Its size or the places of its children have to be found anew.
    void Invalidate();
    // The same, if its size follows what it shows.
    void ContentChanged();

    // Raised after a layout that changed its size.
    Event<> resized;

    // --- For groups, which measure their children and then place them

    bool IsInGroup() const;
    bool IsFree() const { return isFree; }
    float Share() const { return share; }
    bool FitsWidth() const { return fitsWidth; }
    float OwnWidth() const;
    float OwnHeight(float width) const;
    // In the space of the parent's object.
    void LayAt(Rect area);

    // --- For what is drawn and touched within it

    // Those of its object that are in play, in their order there.
    const std::vector<UiPart*>& Parts() const { return parts; }
    void FindParts();
    // The canvas that begins at its object, if one does.
    Canvas* StartedCanvas() const { return canvas; }
    void StartCanvas(Canvas* started) { canvas = started; }

    void WhenEnabled() override;
    void WhenDisabled() override;
    void WhenMovedInTree() override;
    // One that is hidden with what lies above it still has its room there.
    void WhenDestroyed() override { Leave(); }

private:
    friend class UiLayout;

    const HasContentSize* Content() const;
    Vec2 AnchorPoint() const;
    void LayWithinParent();
    void Lay(Vec2 newSize);
    void MoveBy(Vec2 way);
    void Leave();
    void LetHiddenLeave();

    Spot anchorMin, anchorMax, pivot;
    Vec2 given;  // its size, or what it has more than the room between the anchors
    bool fitsWidth = true, fitsHeight = true;
    Vec2 least;
    float share = 0;
    bool isFree = false;

    // The anchor in the parent's space, and the size: as the last layout left them.
    Vec2 origin, size;
    // Where that was; its own address when there was no rectangle above.
    UiRect* laidIn = nullptr;
    bool isDirty = false;
    bool isListed = false;  // with UiLayout, maybe longer than it is dirty

    std::vector<UiPart*> parts;
    Canvas* canvas = nullptr;
};

}  // namespace Engine
