#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/data/Json.h"
#include "engine/data/Members.h"

namespace Rivoze::Support {

// What players read in a form: the translation of its key, or the text itself where there is none. In data
// it is the key alone.
struct FormLabel {
    std::string key, text = {};
};
void ReadFrom(const Engine::Json& json, FormLabel& label);

// By the help desk's own numbers; it knows choices as texts.
enum class FieldKind { None, Line, Text, WholeNumber, Decimal, Checkbox, Choice };

// Something that a form asks.
struct TicketField {
    std::int64_t id = 0;
    FormLabel label, description;
    FieldKind kind = FieldKind::Choice;
    bool required = false;
    // What can be chosen: what is sent, and what players read.
    Engine::OrderedMap<std::string, FormLabel> options;

    // What the ticket says until the player answers.
    std::string DefaultValue() const;

    static auto Fields() {
        using Own = TicketField;
        return Engine::Members<&Own::id, &Own::label, &Own::description, &Own::kind, &Own::required,
                               &Own::options>();
    }
};

// What a ticket is about. Its id decides who reads it.
struct TicketForm {
    std::int64_t id = 0;
    FormLabel label;
    // Stands above the questions. It may lead to a page.
    FormLabel message = {};
    std::string url = {};
    std::vector<TicketField> fields = {};
};

// Those that the game's players choose from, as "help/forms.json" has them.
std::vector<TicketForm> ReadTicketForms(const Engine::Json& json);

// That of a ticket about nothing in particular.
inline constexpr std::int64_t defaultForm = 11963841715473;

// The translations of the forms: a table with a column for each language, separated by commas.
//
//     key,en-us,de
//     usdk_reset,Forget this,Vergessen
class FormTexts {
public:
    // Where the table lacks the language it takes the other one, if there is one, or English. Throws
    // Engine::DataError for a table with none of them, and for a key that comes twice; what stands before
    // that is kept.
    void Read(std::string_view table, std::string_view language, std::string_view otherLanguage = {});

    std::string Of(const FormLabel& label) const;

private:
    Engine::OrderedMap<std::string, std::string> texts;
};

}  // namespace Rivoze::Support
