/*
 * Turns pointer events into a look for the face and the content. The handlers record what the
 * pointer does, RefreshLook chooses a look from that, and Wear applies it and remembers the shift
 * it gave.
 */
#include "engine/ui/Control.h"

#include <algorithm>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

namespace Engine {
namespace {

// No field is smaller for a finger, whatever is seen of it.
constexpr float smallestField = 96;

}  // namespace

void Control::SetInteractable(bool newInteractable) {
    interactable = newInteractable;
    if (IsInPlay()) RefreshLook();
}

bool Control::CanBePressed() const {
    return IsInPlay() && interactable && CanvasGroup::AllInteractable(Object());
}

bool Control::IsHit(Vec2 point) const {
    // An area 60 wide and 200 high grows by (96 - 60) / 2 = 18 on the left and right, and not at
    // all in height.
    const Rect area = GetRect().LocalRect();
    const float x = std::max(0.0f, smallestField - area.width) / 2;
    const float y = std::max(0.0f, smallestField - area.height) / 2;
    return Insets{x, y, x, y}.Around(area).Contains(point);
}

void Control::OnPointerEnter(const PointerEvent&) {
    isOver = true;
    RefreshLook();
}

void Control::OnPointerExit(const PointerEvent&) {
    isOver = false;
    RefreshLook();
}

void Control::OnPointerDown(const PointerEvent&) {
    isDown = true;
    RefreshLook();
}

void Control::OnPointerUp(const PointerEvent&) {
    isDown = false;
    RefreshLook();
}

void Control::WhenEnabled() {
    UiPart::WhenEnabled();
    RefreshLook();
}

void Control::WhenDisabled() {
    UiPart::WhenDisabled();
    // Forgotten here, or the control would come back looking pressed when it is enabled again.
    isOver = isDown = false;
    Wear({});
}

void Control::RefreshLook() {
    // A lock outranks a press, and a press that has slid off the control no longer shows.
    if (!interactable) return Wear(disabled);
    if (isDown && isOver) return Wear(pressed);
    Wear(IsFocused() ? focused : ControlLook());
}

void Control::Wear(const ControlLook& look) {
    if (Image* image = face ? face.Get() : Get<Image>()) {
        std::string sprite = look.sprite;
        const std::size_t star = sprite.find('*');
        if (star != sprite.npos) sprite.replace(star, 1, image->GetSprite().Text());
        image->Wear(sprite, look.tint);
    }
    if (content) {
        for (Image* image : content->GetAllInChildren<Image>(true)) image->Wear({}, look.tint);
    }
    if (Label* label = content ? content->Get<Label>() : nullptr) label->WearEdge(look.edge);
    // Moves by the difference from the last shift, so that a place given to the content meanwhile
    // is kept.
    if (content && shifted != look.shift) {
        content->SetLocalPosition(content->LocalPosition() + (look.shift - shifted));
        shifted = look.shift;
    }
}

}  // namespace Engine
