/*
 * Keeps a UTF-8 text and a caret place counted in code points, and shows them through a label and
 * a blinking caret. Strokes that edit go through Write or Erase, which change a UTF-32 copy and
 * hand it to Change; that stores the text, shows it and tells the listeners. SetText goes straight
 * to ShowText and raises no event. ShowCaret also shifts the label so that the caret stays within
 * the field.
 */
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
    // This comes first because gaining the focus puts the caret at the end; the next line then
    // moves it to where the press fell.
    Activate();
    if (label && !text.empty()) place = label->Layout().CharacterAt(label->FromScreen(event.position));
    ShowCaret();
    PressDone();
}

// --- Writing

void InputField::OnStroke(const Input::Stroke& stroke) {
    const std::size_t length = CountCodePoints(text);
    if (!stroke.text.empty()) return Write(stroke.text);
    // With "abc" and place 1, Backspace takes the a and Delete the b. At the ends of the text they
    // fall through and only show the caret.
    if (stroke.key == "Backspace" && place > 0) return Erase(place - 1);
    if (stroke.key == "Delete" && place < length) return Erase(place);
    if (stroke.key == "Return" && hasLines) return Write("\n");
    if (stroke.key == "Return") {
        Interface::Current().SetFocus(nullptr);
        // Whoever hears of it may clear the field.
        return onEndEdit(std::string(text));
    }
    if (stroke.key == "Left" && place > 0) --place;
    if (stroke.key == "Right" && place < length) ++place;
    if (stroke.key == "Up") MoveToLine(1);
    if (stroke.key == "Down") MoveToLine(-1);
    if (stroke.key == "Home") place = 0;
    if (stroke.key == "End") place = length;
    ShowCaret();
}

void InputField::MoveToLine(float linesUp) {
    if (!label || !hasLines) return;
    const TextLayout& layout = label->Layout();
    const float line = layout.Size().y / static_cast<float>(std::max(layout.Lines(), 1));
    // The caret's position is shifted by one line's height, y up, and the nearest place is asked
    // of the layout. A text 60 high in 3 lines moves by 20.
    place = layout.CharacterAt(layout.CaretAt(place) + Vec2{0, linesUp * line});
}

void InputField::Write(std::string_view typed) {
    std::u32string letters = ToCodePoints(text);
    std::size_t at = place;
    for (char32_t letter : ToCodePoints(typed)) {
        // Looked at before each letter, so a longer input is cut: with a limit of 5 and 4 letters
        // there, "xy" adds only the x.
        if (characterLimit > 0 && letters.size() >= static_cast<std::size_t>(characterLimit)) break;
        if (onValidateInput) letter = onValidateInput(letter);
        // A 0 from onValidateInput fails this test like other control characters, so nothing is
        // inserted.
        if (letter >= U' ' || (letter == U'\n' && hasLines)) letters.insert(at++, 1, letter);
    }
    Change(std::move(letters), at);
}

void InputField::Erase(std::size_t from) {
    std::u32string letters = ToCodePoints(text);
    letters.erase(from, 1);
    Change(std::move(letters), from);
}

void InputField::Change(std::u32string changed, std::size_t newPlace) {
    // Set before anything is shown, since ShowText and ShowCaret read it.
    place = newPlace;
    const std::string now = ToUtf8(changed);
    if (now == text) return ShowCaret();
    text = now;
    ShowText();
    // Passes the local copy, so a listener that calls SetText doesn't change the value under the
    // others.
    onValueChanged(now);
}

// --- What is seen

void InputField::ShowText() {
    if (label) label->SetText(text);
    if (placeholder) placeholder->SetActive(text.empty());
    ShowCaret();
}

void InputField::ShowCaret() {
    if (!caret || !IsInPlay()) return;
    // Stopping and starting again keeps the caret lit for the first half second after each stroke.
    blinking.Stop();
    const bool isShown = Interface::Current().HasFocus(*this);
    caret->Object().SetActive(isShown);
    if (!isShown) return;
    if (label) {
        // Where the text is longer than the field, it moves so that the caret stays in it.
        UiRect& box = label->GetRect();
        const Vec2 at = label->Layout().CaretAt(place);
        const Vec2 moved = box.AnchoredPosition() - rest;
        // Where the caret would be if the label stood at rest; without taking off the present
        // shift, shifts would pile up.
        const Vec2 end = box.Object().LocalPosition().Flat() + at - moved;
        const Rect room = GetRect().LocalRect();
        // With the right edge at 200, a caret 2 wide and its place at 250, the label goes 52 to
        // the left; at 100 it goes back to rest. With lines it moves up instead.
        const Vec2 way = hasLines ? Vec2{0, std::max(room.y + caret->Size().y - end.y, 0.0f)}
                                  : Vec2{std::min(room.Right() - caret->Size().x - end.x, 0.0f), 0};
        box.SetAnchoredPosition(rest + way);
        // Read after the label has moved, or the caret would stand at the old place.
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

void InputField::WhenCreated() {
    if (!label) return;
    // Nothing that a player writes is a mark.
    TextStyle style = label->Style();
    style.marks = false;
    label->SetStyle(style);
    rest = label->GetRect().AnchoredPosition();
}

void InputField::WhenEnabled() {
    Control::WhenEnabled();
    // ShowCaret does nothing while out of play, so the caret is brought up to date here.
    ShowText();
}

void InputField::WhenDisabled() {
    if (Interface::Current().HasFocus(*this)) Interface::Current().SetFocus(nullptr);
    Control::WhenDisabled();
}

}  // namespace Engine
