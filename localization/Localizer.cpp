/*
 * Turns a key and its tokens into the text to show. Fill looks up the raw text in Localization,
 * lets the current formatter put in the tokens and guards the direction of the result. A key
 * without a text, or a text that doesn't fit its tokens, goes to the formatter's FormatMissingText
 * instead.
 */
#include "localization/Localizer.h"

#include <unicode/ubidi.h>
#include <unicode/unistr.h>

#include "engine/core/Journal.h"
#include "engine/core/Text.h"
#include "engine/text/TextStyles.h"
#include "localization/Localization.h"

namespace Vuderaz::Localization {
namespace {

const std::string& Language() { return Engine::TextStyles::Current().language; }

// An Arabic name at the beginning would turn the whole sentence round: a mark keeps it as it was written.
std::string KeepDirection(std::string text) {
    if (Engine::TextStyles::Current().isRightToLeft) return text;
    const icu::UnicodeString letters = icu::UnicodeString::fromUTF8(text);
    // The first letter with a direction of its own decides. A text without such a letter, like
    // "123", is neutral and gets no mark.
    const bool isTurned = ubidi_getBaseDirection(letters.getBuffer(), letters.length()) == UBIDI_RTL;
    return isTurned ? "\u200e" + text : text;
}

}  // namespace

// Letters change by language: a Turkish "i" has the capital "İ", not "I".
LocalizedString LocalizedString::ToUpper() const { return {Engine::ToUpper(text, Language())}; }
LocalizedString LocalizedString::ToLower() const { return {Engine::ToLower(text, Language())}; }
LocalizedString LocalizedString::ToFirstUpper() const { return {Engine::ToFirstUpper(text, Language())}; }
LocalizedString LocalizedString::ToTitleCase() const { return {Engine::ToTitleCase(text, Language())}; }

LocalizedString Localizer::Fill(std::string_view key, std::span<const Engine::FormatArgument> tokens) {
    const Localization& game = Localization::Instance();
    const StringFormatter& formatter = game.Formatter();
    const std::string& wanted = game.GetSelectedLanguageId();
    const std::string* text = game.TryGetRawValue(key);
    if (!text) return {formatter.FormatMissingText(key, wanted, tokens)};
    // Only a FormatError is caught here; anything else that a formatter throws reaches the caller.
    try {
        return {KeepDirection(formatter.FormatTokens(key, wanted, Language(), *text, tokens))};
    } catch (const Engine::FormatError& error) {
        Engine::LogError("[Vuderaz.Localization.Localizer] Format exception: " + std::string(error.what()) +
                         " in '" + std::string(key) + "'");
        return {formatter.FormatMissingText(key, wanted, tokens)};
    }
}

}  // namespace Vuderaz::Localization
