#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Result.h"

namespace Vuderaz::Localization {

// How new texts are, from the first part on: 1.2 comes before 1.2.0, and that before 1.10.
using TextsVersion = std::vector<int>;
std::optional<TextsVersion> ParseTextsVersion(std::string_view text);

// What a text wants to have filled in: "{0}", "{1:N0}". Of a text that is broken there, also what is broken.
std::vector<std::string> Placeholders(std::string_view text);

// The texts of one language, by key.
class LanguageData {
public:
    // As files have them: {"dired_i18n_version": "1.0.0", "play": "Play", ...}
    static Engine::Result<LanguageData> Read(std::string_view json);

    const TextsVersion& Version() const { return version; }
    const std::string* Find(std::string_view key) const;
    void Set(const std::string& key, const std::string& text) { texts[key] = text; }

    // Puts newer texts in the place of its own, and refuses them when they are older after all. One that
    // wants to have something else filled in than the game gives is left out.
    Engine::Result<> Update(const LanguageData& newer);

    static constexpr std::string_view versionKey = "dired_i18n_version";
    // Many times what a game says; whatever is larger is something else.
    static constexpr std::size_t largestFile = 4 << 20;

private:
    TextsVersion version;
    std::map<std::string, std::string, std::less<>> texts;
};

}  // namespace Vuderaz::Localization
