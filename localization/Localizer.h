#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Format.h"

namespace Vuderaz::Localization {

// A text in the player's language, whose rules decide how its letters change.
struct LocalizedString {
    std::string text;

    LocalizedString ToUpper() const;
    LocalizedString ToLower() const;
    // One capital at the start, all else small.
    LocalizedString ToFirstUpper() const;
    // Every word with a capital, all else small.
    LocalizedString ToTitleCase() const;

    operator std::string() const { return text; }
};

// All that the game says goes through here:
//
//     title->SetText(Localizer::Localize("level_number", level));
//
// A label that stays on the screen is better off with a LocalizedText, which follows the player to another
// language.
struct Localizer {
    // The text of a key, with its placeholders filled in. One that is missing or doesn't fit shows its key.
    template <class... Tokens>
    static LocalizedString Localize(std::string_view key, const Tokens&... tokens) {
        return Fill(key,
                    std::array<Engine::FormatArgument, sizeof...(tokens)>{Engine::FormatArgument(tokens)...});
    }
    static LocalizedString Fill(std::string_view key, std::span<const Engine::FormatArgument> tokens);
};

}  // namespace Vuderaz::Localization
