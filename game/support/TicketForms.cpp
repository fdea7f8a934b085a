/*
 * Reads the ticket forms and their translations, which come from separate sources. ReadTicketForms
 * takes the JSON, where forms name their fields, and gives each form its own copies of them.
 * Labels then have only a key. FormTexts::Read picks one language's column from a comma-separated
 * table and keeps its texts by key, and Of looks a label up there. Read has to come before Of, or
 * labels show their own text, which is empty for those from the JSON.
 */
#include "game/support/TicketForms.h"

#include <algorithm>
#include <optional>

#include "engine/core/Text.h"
#include "engine/data/ReadData.h"

namespace Rivoze::Support {
namespace {

using Engine::DataError;

// In small letters, because the header's cells are lowered before they are compared with it.
constexpr std::string_view defaultLanguage = "en-us";

// As the file has them: several forms may ask the same.
struct FormPlan {
    std::int64_t id = 0;
    FormLabel label;
    std::vector<std::string> fields;

    static auto Fields() { return Engine::Members<&FormPlan::id, &FormPlan::label, &FormPlan::fields>(); }
};
// Fields stand once under a name, and the forms list those names in the order of their questions.
struct FormFile {
    std::vector<FormPlan> forms;
    Engine::OrderedMap<std::string, TicketField> fields;

    static auto Fields() { return Engine::Members<&FormFile::forms, &FormFile::fields>(); }
};

// A comma within quotes is part of a text.
std::vector<std::string_view> Cells(std::string_view line) {
    // The cells are views into the line and keep their quotes: a,"b,c",d gives a, "b,c" and d.
    // There is always at least one cell, and a comma at the end adds an empty one.
    std::vector<std::string_view> cells;
    bool isQuoted = false;
    std::size_t begin = 0;
    for (std::size_t i = 0; i < line.size(); ++i) {
        if (line[i] == '"') isQuoted = !isQuoted;
        if (line[i] != ',' || isQuoted) continue;
        cells.push_back(line.substr(begin, i - begin));
        begin = i + 1;
    }
    cells.push_back(line.substr(begin));
    return cells;
}

std::string_view Unquoted(std::string_view cell) {
    // The size is checked so that a lone quote doesn't count as both the opening and the closing
    // one.
    const bool isQuoted = cell.size() >= 2 && cell.front() == '"' && cell.back() == '"';
    return isQuoted ? cell.substr(1, cell.size() - 2) : cell;
}

}  // namespace

// Replaces the whole label, so a text that it had before is gone.
void ReadFrom(const Engine::Json& json, FormLabel& label) { label = {Engine::ReadAs<std::string>(json)}; }

std::string TicketField::DefaultValue() const {
    switch (kind) {
        case FieldKind::WholeNumber:
        case FieldKind::Decimal: return "0";
        case FieldKind::Checkbox: return "false";
        // The key of the first option, which is what is sent, not what players read. The order of
        // the options thus decides the default.
        case FieldKind::Choice: return options.Empty() ? "" : options.begin()->first;
        default: return "";
    }
}

std::vector<TicketForm> ReadTicketForms(const Engine::Json& json) {
    // Members that these types don't know are refused, so a misspelt one in the file is an error
    // rather than a setting silently left out.
    const auto file =
        Engine::ReadAs<FormFile>(json, Engine::DataReader(Engine::DataReader::UnknownMembers::Refused));
    std::vector<TicketForm> forms;
    for (const FormPlan& plan : file.forms) {
        // The message and the link aren't read from the file and stay empty. The reference holds
        // while the fields are added, since the list of forms grows only in the next round.
        TicketForm& form = forms.emplace_back(TicketForm{plan.id, plan.label});
        for (const std::string& name : plan.fields) {
            const TicketField* field = file.fields.Find(name);
            if (!field) throw DataError("no form can ask \"" + name + '"');
            form.fields.push_back(*field);
        }
    }
    return forms;
}

void FormTexts::Read(std::string_view table, std::string_view language, std::string_view otherLanguage) {
    // Texts of an earlier language go first; otherwise their keys would count as coming twice.
    texts.Clear();
    std::optional<std::size_t> usual, column;
    for (bool isHeader = true; !table.empty();) {
        const std::string_view line = table.substr(0, table.find('\n'));
        // The line and its line break are removed. The last line may have no break, and then the
        // smaller size keeps this from going past the end.
        table.remove_prefix(std::min(line.size() + 1, table.size()));
        if (line.empty()) continue;
        const std::vector<std::string_view> cells = Cells(line);
        // The first line that isn't empty is the header; from then on this is false.
        if (std::exchange(isHeader, false)) {
            const auto find = [&](auto fits) -> std::optional<std::size_t> {
                // The search skips the key's column, but places are counted from it: in
                // "key,en-us,de" the place of de is 2.
                const auto cell = std::find_if(cells.begin() + 1, cells.end(), fits);
                return cell == cells.end() ? std::nullopt : std::optional(cell - cells.begin());
            };
            usual = find([](std::string_view cell) { return Engine::ToLower(cell) == defaultLanguage; });
            column = find([&](std::string_view cell) { return cell == language; });
            // The order is the language, then the other one, then English. Only English is found
            // whatever its capitals.
            if (!column && !otherLanguage.empty())
                column = find([&](std::string_view cell) { return cell == otherLanguage; });
            if (!column) column = usual;
            if (!column) throw DataError("the forms' texts lack " + std::string(language));
            continue;
        }
        const auto text = [&](std::optional<std::size_t> place) {
            // A row may have fewer cells than the header; what it lacks counts as empty.
            return place && *place < cells.size() ? Unquoted(cells[*place]) : std::string_view();
        };
        const std::string key(cells[0]);
        if (texts.Contains(key)) throw DataError("the forms' texts have " + key + " twice");
        // An untranslated cell takes the English text. If that is lacking too, an empty text is
        // stored, and Of returns it.
        texts.Add(key) = text(column).empty() ? text(usual) : text(column);
    }
}

std::string FormTexts::Of(const FormLabel& label) const {
    // A label without a key, or with one that the table lacks, shows its own text.
    const std::string* text = label.key.empty() ? nullptr : texts.Find(label.key);
    return text ? *text : label.text;
}

}  // namespace Rivoze::Support
