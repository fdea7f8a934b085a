#pragma once

#include "engine/ui/InputField.h"

namespace Rivoze::Source::Match3 {

// A field for a number or a name: what is typed takes the place of what stood there, and counts as soon as
// the player does something else.
class ShortField : public Engine::InputField {
public:
    void WhenFocused() override {
        before = Text();
        SetText("");
        InputField::WhenFocused();
    }
    void WhenFocusLost() override {
        InputField::WhenFocusLost();
        if (Text().empty()) return SetText(before);
        onEndEdit(Text());
    }

private:
    std::string before;
};

}  // namespace Rivoze::Source::Match3
