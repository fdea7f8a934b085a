/*
 * Builds a single question of a ticket from its field and carries the answer as plain text,
 * whatever widget takes it. Make picks a template by the field's kind, and Ask then fills in
 * texts, options and the default answer. From then on Answer and SetAnswer translate between text
 * and widget, with the choices' values kept in the order of the dropdown's entries. Check builds
 * on Answer, so a blank text is what counts as missing.
 */
#include "game/support/TicketQuestion.h"

#include <algorithm>

#include "engine/scene/Templates.h"

namespace Rivoze::Support {
namespace {

const char* TemplateOf(FieldKind kind) {
    switch (kind) {
        case FieldKind::Line:
        case FieldKind::WholeNumber:
        case FieldKind::Decimal: return "help/LineQuestion";
        case FieldKind::Text: return "help/TextQuestion";
        case FieldKind::Checkbox: return "help/CheckboxQuestion";
        case FieldKind::Choice: return "help/ChoiceQuestion";
        case FieldKind::None: break;
    }
    return nullptr;
}

// The empty text is blank too, as is one of nothing but spaces and line breaks.
bool IsBlank(const std::string& text) { return text.find_first_not_of(" \n") == text.npos; }

}  // namespace

TicketQuestion* TicketQuestion::Make(const TicketField& field, const FormTexts& texts,
                                     Engine::SceneObject& parent) {
    const char* looks = TemplateOf(field.kind);
    // A field of kind None has no template, so the caller gets null and must skip it.
    if (!looks) return nullptr;
    TicketQuestion& question = Engine::Template<TicketQuestion>(looks).Make(&parent);
    question.Ask(field, texts);
    return &question;
}

void TicketQuestion::Ask(const TicketField& field, const FormTexts& texts) {
    id = field.id;
    required = field.required;
    Field().Object().SetName(field.label.key);
    caption->SetText(texts.Of(field.label));
    const std::string explanation = texts.Of(field.description);
    if (description) {
        description->SetText(explanation);
        description->Object().SetActive(!explanation.empty());
    }
    SetHint(texts);
    if (choice) {
        std::vector<std::string> options;
        for (const auto& [value, label] : field.options) {
            values.push_back(value);
            options.push_back(texts.Of(label));
        }
        choice->SetOptions(std::move(options));
    }
    if (field.kind == FieldKind::WholeNumber || field.kind == FieldKind::Decimal) {
        // takesPoint is copied, since the check outlives the field reference. Typing 3.5 passes
        // whole for a Decimal, while a WholeNumber turns the point into U'\0'.
        input->onValidateInput = [takesPoint = field.kind == FieldKind::Decimal](char32_t typed) {
            const bool isDigit = typed >= U'0' && typed <= U'9';
            return isDigit || (takesPoint && typed == U'.') ? typed : U'\0';
        };
    }
    // Comes after the options, because SetAnswer looks the default up in values.
    SetAnswer(field.DefaultValue());
}

void TicketQuestion::SetHint(const FormTexts& texts) {
    if (missing) missing->SetText(texts.Of({"usdk_required_field_label", "Required field"}));
}

// The template must bring one of the three, as the checkbox is taken unasked when the others are
// absent.
Engine::Control& TicketQuestion::Field() const {
    if (input) return *input;
    if (choice) return *choice;
    return *checkbox;
}

void TicketQuestion::WhenCreated() {
    // So that they can be told apart by commands.
    Field().Object().SetName(Object().Name());
    if (!input || !missing) return;
    input->onValueChanged.Subscribe(Engine::Handle(this), [this](const std::string& text) {
        if (!IsBlank(text)) missing->Object().SetActive(false);
    });
}

std::string TicketQuestion::Answer() const {
    if (input) return input->Text();
    if (checkbox) return checkbox->IsOn() ? "true" : "false";
    // An index outside the values, also a negative one that the cast makes huge, gives an empty
    // answer.
    const auto chosen = static_cast<std::size_t>(choice->Value());
    return chosen < values.size() ? values[chosen] : "";
}

void TicketQuestion::SetAnswer(const std::string& answer) {
    if (input) input->SetText(answer);
    if (checkbox) checkbox->Show(answer == "true");
    if (!choice) return;
    const auto value = std::ranges::find(values, answer);
    // An unknown value leaves the present choice as it is.
    if (value != values.end()) choice->SetValue(static_cast<int>(value - values.begin()));
}

bool TicketQuestion::Check() {
    const bool isMissing = required && IsBlank(Answer());
    if (missing) missing->Object().SetActive(isMissing);
    return !isMissing;
}

}  // namespace Rivoze::Support
