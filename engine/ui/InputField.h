#pragma once

#include <functional>
#include <string>

#include "engine/core/Event.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"

namespace Engine {

// A line of text that the player writes. A press begins it, the key Return commits it. A field for longer
// texts begins another line instead; its label stands at the upper edge, as high as its text.
class InputField : public Control, public ClickHandler, public KeyHandler {
public:
    static auto Fields() {
        return Control::Fields() +
               Members<&InputField::label, Optional(&InputField::placeholder), Optional(&InputField::caret),
                       &InputField::characterLimit, &InputField::hasLines>();
    }

    const std::string& Text() const { return text; }
    void SetText(const std::string& newText);

    // Takes the focus, as a press does.
    void Activate();

    // Looks at each letter before it is written, and may give another in its place, or 0 for none.
    std::function<char32_t(char32_t typed)> onValidateInput;
    Event<const std::string&> onValueChanged;
    // Only when the player commits the text, not when something else takes the focus.
    Event<const std::string&> onEndEdit;

    void OnPointerClick(const PointerEvent& event) override;
    void OnStroke(const Input::Stroke& stroke) override;
    void WhenFocused() override;
    void WhenFocusLost() override;
    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

protected:
    bool IsFocused() const override;

private:
    void Write(std::string_view typed);
    void MoveToLine(float linesUp);
    void Erase(std::size_t from);
    void Change(std::u32string changed, std::size_t newPlace);
    void ShowText();
    void ShowCaret();
    Routine Blink();

    Handle<Label> label;
    // Seen while there is no text.
    Handle<SceneObject> placeholder;
    // Blinks before the next letter. A sibling of the label.
    Handle<UiRect> caret;
    // In letters; 0: none.
    int characterLimit = 0;
    bool hasLines = false;

    std::string text;
    std::size_t place = 0;  // before which letter the caret stands
    Vec2 rest;              // where the label stands when the text fits
    RoutineHandle blinking;
};

}  // namespace Engine
