#pragma once

#include <string>
#include <vector>

#include "engine/core/Format.h"
#include "engine/data/Json.h"
#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Engine {

// In data a token is a text or a number.
void ReadFrom(const Json& json, FormatArgument& token);

}  // namespace Engine

namespace Vuderaz::Localization {

enum class TextProcessingMode { None, AllUpperCase, AllLowerCase, FirstUpperCase, TitleCase };

// Says a text of the game on the label beside it, or the text mesh, in whatever language the player chooses:
//
//     "Label": { "style": "button" }, "LocalizedText": { "key": "play" }
class LocalizedText : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&LocalizedText::key, &LocalizedText::textProcessingMode,
                               &LocalizedText::tokens>();
    }

    const std::string& Key() const { return key; }
    // Also while it is out of play, as the label may be measured before it is seen.
    template <class... Tokens>
    void SetText(std::string newKey, const Tokens&... newTokens) {
        key = std::move(newKey);
        SetTokens(newTokens...);
    }
    template <class... Tokens>
    void SetTokens(const Tokens&... newTokens) {
        tokens = {Engine::FormatArgument(newTokens)...};
        Refresh();
    }

    void Refresh();
    void WhenEnabled() override { Refresh(); }

private:
    std::string key;
    TextProcessingMode textProcessingMode = TextProcessingMode::None;
    std::vector<Engine::FormatArgument> tokens;
};

}  // namespace Vuderaz::Localization
