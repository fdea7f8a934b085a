#include "game/editor/Stepper.h"

#include <algorithm>
#include <charconv>

namespace Rivoze::Source::Match3 {

void Stepper::WhenCreated() {
    const Engine::Handle<Stepper> self(this);
    less->onClick.AddListener(self, [this] { Want(value - step); });
    more->onClick.AddListener(self, [this] { Want(value + step); });
    field->onValidateInput = [](char32_t letter) { return letter >= '0' && letter <= '9' ? letter : 0; };
    field->onEndEdit.Subscribe(self, [this](const std::string& text) {
        int typed = value;
        std::from_chars(text.data(), text.data() + text.size(), typed);
        Want(typed);
    });
}

void Stepper::Show(int newValue) {
    value = newValue;
    field->SetText(std::to_string(value));
}

void Stepper::Want(int wanted) {
    wanted = std::clamp(wanted, least, most);
    const bool isOther = wanted != value;
    Show(wanted);
    if (isOther) changed(wanted);
}

}  // namespace Rivoze::Source::Match3
