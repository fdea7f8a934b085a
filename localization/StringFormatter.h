#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/core/Format.h"

namespace Vuderaz::Localization {

// Puts names and numbers into the game's texts. Another one may do it differently: see
// `Localization::SetStringFormatter`.
struct StringFormatter {
    using Tokens = std::span<const Engine::FormatArgument>;

    virtual ~StringFormatter() = default;

    // The player wants one language, and the text may be in another that stands in for it. Throws
    // Engine::FormatError when the text can't be filled with these.
    virtual std::string FormatTokens(std::string_view /*key*/, const std::string& /*requestedLanguageId*/,
                                     const std::string& textLanguageId, const std::string& text,
                                     Tokens tokens) const {
        return Engine::FormatList(text, tokens, textLanguageId);
    }
    // What is shown where there is no text.
    virtual std::string FormatMissingText(std::string_view key, const std::string& /*requestedLanguageId*/,
                                          Tokens /*tokens*/) const {
        return std::string(key);
    }
};

}  // namespace Vuderaz::Localization
