#include "engine/ui/InputField.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "engine/core/Text.h"
#include "engine/ui/Interface.h"

namespace Engine {

void InputField::SetText(const std::string& newText) {
    text = newText;
    place = CountCodePoints(text);
    ShowText();
}

void InputField::Activate() {
    if (CanBePressed()) Interface::Current().SetFocus(this);
}

bool InputField::IsFocused() const { return Interface::Current().HasFocus(*this) || Control::IsFocused(); }

void InputField::OnPointerClick(const PointerEvent& event) {
    if (!interactable) return;
    Activate();
    if (label && !text.empty()) place = label->Layout().CharacterAt(label->FromScreen(event.position));
    ShowCaret();
    PressDone();
}

// --- Writing

void InputField::OnStroke(const Input::Stroke& stroke) {
    const std::size_t length = CountCodePoints(text);
    if (!stroke.text.empty()) return Write(stroke.text);
    if (stroke.key == "Backspace" && place > 0) return Erase(place - 1);
    if (stroke.key == "Delete" && place < length) return Erase(place);
    if (stroke.key == "Return") {
        Interface::Current().SetFocus(nullptr);
        return onEndEdit(text);
    }
    if (stroke.key == "Left" && place > 0) --place;
    if (stroke.key == "Right" && place < length) ++place;
    if (stroke.key == "Home") place = 0;
    if (stroke.key == "End") place = length;
    ShowCaret();
}

void InputField::Write(std::string_view typed) {
    std::u32string letters = ToCodePoints(text);
    std::size_t at = place;
    for (char32_t letter : ToCodePoints(typed)) {
        if (characterLimit > 0 && letters.size() >= static_cast<std::size_t>(characterLimit)) break;
        if (onValidateInput) letter = onValidateInput(letter);
        if (letter >= U' ') letters.insert(at++, 1, letter);
    }
    Change(std::move(letters), at);
}

void InputField::Erase(std::size_t from) {
    std::u32string letters = ToCodePoints(text);
    letters.erase(from, 1);
    Change(std::move(letters), from);
}

void InputField::Change(std::u32string changed, std::size_t newPlace) {
    place = newPlace;
    const std::string now = ToUtf8(changed);
    if (now == text) return ShowCaret();
    text = now;
    ShowText();
    onValueChanged(text);
}

// --- What is seen

void InputField::ShowText() {
    if (label) label->SetText(text);
    if (placeholder) placeholder->SetActive(text.empty());
    ShowCaret();
}

void InputField::ShowCaret() {
    if (!caret || !IsInPlay()) return;
    blinking.Stop();
    const bool isShown = Interface::Current().HasFocus(*this);
    caret->Object().SetActive(isShown);
    if (!isShown) return;
    if (label) {
        // Where the text is longer than the field, it moves so that the caret stays in it.
        UiRect& box = label->GetRect();
        const Vec2 at = label->Layout().CaretAt(place);
        const float room = GetRect().LocalRect().Right() - caret->Size().x;
        const float end = box.Object().LocalPosition().x + at.x;
        const float moved = box.AnchoredPosition().x - restX;
        const float way = std::min(room - (end - moved), 0.0f) - moved;
        box.SetAnchoredPosition(box.AnchoredPosition() + Vec2{way, 0});
        const Vec3 world = box.Object().WorldPlacement().Point(at);
        caret->Object().SetPosition({world.x, world.y, caret->Object().Position().z});
    }
    blinking = Start(Blink());
}

Routine InputField::Blink() {
    while (true) {
        co_await Seconds(0.5);
        if (caret) caret->Object().SetActive(!caret->Object().IsActiveSelf());
    }
}

void InputField::WhenFocused() {
    place = CountCodePoints(text);
    RefreshLook();
    ShowCaret();
}

void InputField::WhenFocusLost() {
    RefreshLook();
    ShowCaret();
}

void InputField::WhenEnabled() {
    Control::WhenEnabled();
    if (label) {
        // Nothing that a player writes is a mark.
        TextStyle style = label->Style();
        style.marks = false;
        label->SetStyle(style);
        restX = label->GetRect().AnchoredPosition().x;
    }
    ShowText();
}

void InputField::WhenDisabled() {
    if (Interface::Current().HasFocus(*this)) Interface::Current().SetFocus(nullptr);
    Control::WhenDisabled();
}

}  // namespace Engine
