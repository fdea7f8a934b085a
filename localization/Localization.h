#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/async/Task.h"
#include "engine/scene/Singleton.h"
#include "localization/LanguageData.h"
#include "localization/LanguageInfo.h"
#include "localization/RemoteAssetsClient.h"
#include "localization/StringFormatter.h"

namespace Vuderaz::Localization {

// Which language the game speaks, and all that it says. The player's choice is remembered; until there is
// one, the game speaks the device's language if it can. Texts are written through Localizer and
// LocalizedText.
class Localization : public Engine::Singleton<Localization> {
public:
    // In the order in which to offer them.
    const std::vector<LanguageInfo>& GetSupportedLanguages() const { return languages; }
    // "pt-BR"
    const std::string& GetSelectedLanguageId() const { return selectedId; }
    // None when the game came without this language.
    const LanguageInfo* GetSelectedLanguageInfo() const { return FindLanguageInfo(languages, selectedId); }

    // The whole screen speaks it when this returns.
    void SetPreferredLanguage(const std::string& languageId);
    // For what shows the language in another way than by texts.
    Engine::Event<> languageChanged;

    // A text as it was written, or none.
    const std::string* TryGetRawValue(std::string_view key) const { return texts.Find(key); }

    // Until the language is chosen anew. False without a key or a text.
    bool TrySetRawValue(const std::string& key, const std::string& text);

    const StringFormatter& Formatter() const { return *formatter; }
    // None brings back the usual one.
    void SetStringFormatter(std::unique_ptr<StringFormatter> wanted);

    // Looks for newer texts of the selected language and shows them.
    static Engine::Task<LocalizationStatus> DownloadFromRemoteAssets(RemoteAssetsClient client);

    void WhenCreated() override;

private:
    void Speak(const std::string& languageId);
    void LoadTexts();
    void RefreshScreen();

    std::vector<LanguageInfo> languages;
    std::string selectedId;
    LanguageData texts;
    std::unique_ptr<StringFormatter> formatter = std::make_unique<StringFormatter>();
};

}  // namespace Vuderaz::Localization
