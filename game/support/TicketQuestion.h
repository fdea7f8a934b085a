#pragma once

#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "game/support/TicketForms.h"

namespace Rivoze::Support {

// Something that the ticket screen asks, with the room for its answer: a text, a choice, or yes and no.
class TicketQuestion : public Engine::Component {
public:
    static auto Fields() {
        using Self = TicketQuestion;
        return Engine::Members<&Self::caption, Engine::Optional(&Self::description),
                               Engine::Optional(&Self::missing), Engine::Optional(&Self::input),
                               Engine::Optional(&Self::choice), Engine::Optional(&Self::checkbox),
                               &Self::required>();
    }

    // None for a field that nobody can fill in.
    static TicketQuestion* Make(const TicketField& field, const FormTexts& texts,
                                Engine::SceneObject& parent);

    std::int64_t Id() const { return id; }
    void SetCaption(const std::string& text) { caption->SetText(text); }
    // What stands below it when the player has left it out.
    void SetHint(const FormTexts& texts);
    std::string Answer() const;
    void SetAnswer(const std::string& answer);
    // Whether the ticket can go like this. What is missing is marked until something stands there.
    bool Check();

    void WhenCreated() override;

private:
    void Ask(const TicketField& field, const FormTexts& texts);
    Engine::Control& Field() const;

    std::int64_t id = 0;
    bool required = false;
    std::vector<std::string> values;  // of the choices
    Engine::Handle<Engine::Label> caption, description;
    // Says that something has to stand there.
    Engine::Handle<Engine::Label> missing;
    Engine::Handle<Engine::InputField> input;
    Engine::Handle<Engine::Dropdown> choice;
    Engine::Handle<Engine::Toggle> checkbox;
};

}  // namespace Rivoze::Support
