/*
 * Puts the text of a key on the label of the same object. Refresh has Localizer fill in the
 * tokens, then changes the letters as the mode asks, and hands the result to the label.
 */
#include "localization/LocalizedText.h"

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/HasTextLayout.h"
#include "localization/Localizer.h"

namespace Engine {

void ReadFrom(const Json& json, FormatArgument& token) {
    // Any number becomes a double, whole ones too.
    token = json.is_number() ? FormatArgument(json.get<double>()) : FormatArgument(ReadAs<std::string>(json));
}

}  // namespace Engine

namespace Vuderaz::Localization {
namespace {

// Works on the filled text, so tokens change as well: "Hi {0}" with "Ana" becomes "HI ANA" in
// AllUpperCase.
LocalizedString Processed(const LocalizedString& text, TextProcessingMode mode) {
    switch (mode) {
        case TextProcessingMode::None: break;
        case TextProcessingMode::AllUpperCase: return text.ToUpper();
        case TextProcessingMode::AllLowerCase: return text.ToLower();
        case TextProcessingMode::FirstUpperCase: return text.ToFirstUpper();
        case TextProcessingMode::TitleCase: return text.ToTitleCase();
    }
    return text;
}

}  // namespace

void LocalizedText::Refresh() {
    auto* label = Get<Engine::HasTextLayout>();
    // Key and tokens are kept, so a later Refresh can still show them.
    if (!label) return Engine::LogError("There is no label for the text '" + key + "' on " + Object().Name());
    label->SetText(Processed(Localizer::Fill(key, tokens), textProcessingMode));
}

}  // namespace Vuderaz::Localization
