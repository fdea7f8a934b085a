#include "localization/Localization.h"

#include "engine/core/DeviceLocale.h"
#include "engine/storage/PreferenceStore.h"
#include "engine/text/TextStyles.h"
#include "localization/LanguageFiles.h"
#include "localization/LocalizedText.h"
#include "localization/RemoteAssetsClient.h"

namespace Vuderaz::Localization {
namespace {

using Engine::PreferenceStore;

constexpr std::string_view selectedLanguageKey = "Localization.SelectedLanguage";

}  // namespace

void Localization::WhenCreated() {
    Singleton::WhenCreated();
    languages = ReadLanguages();
    PreferenceStore& preferences = PreferenceStore::Current();
    const LanguageInfo* greeting = DefaultLanguage(languages, Engine::DeviceLocale::Current());
    if (greeting && preferences.Get(selectedLanguageKey, "").empty())
        preferences.Set(selectedLanguageKey, greeting->id);
    selectedId = preferences.Get(selectedLanguageKey, "");
    LoadTexts();
    preferences.edited.Subscribe(Engine::Handle(*this), [this](const std::string& key) {
        if (key == selectedLanguageKey) Speak(PreferenceStore::Current().Get(key, selectedId));
    });
}

void Localization::SetPreferredLanguage(const std::string& languageId) {
    if (languageId == selectedId) return;
    PreferenceStore::Current().Set(selectedLanguageKey, languageId);
    Speak(languageId);
}

void Localization::Speak(const std::string& languageId) {
    selectedId = languageId;
    LoadTexts();
    RefreshScreen();
}

void Localization::LoadTexts() {
    std::string id = selectedId;
    std::optional<LanguageData> read = ReadLanguage(id);
    const LanguageInfo* greeting = DefaultLanguage(languages, Engine::DeviceLocale::Current());
    if (!read && greeting) {
        id = greeting->id;
        read = ReadLanguage(id);
    }
    if (!read) return;
    texts = std::move(*read);
    Engine::TextStyles& styles = Engine::TextStyles::Current();
    styles.language = id;
    styles.isRightToLeft = LanguageInfo::Of(id).IsRightToLeft();
}

bool Localization::TrySetRawValue(const std::string& key, const std::string& text) {
    if (key.empty() || text.empty()) return false;
    texts.Set(key, text);
    RefreshScreen();
    return true;
}

void Localization::RefreshScreen() {
    Engine::World::Current().VisitActive([](const Engine::SceneObject& object) {
        if (auto* text = object.Get<LocalizedText>()) text->Refresh();
        return true;
    });
    languageChanged();
}

Engine::Task<Engine::Result<bool>> Localization::DownloadFromRemoteAssets(RemoteAssetsClient client) {
    const Engine::Handle<Localization> self(Instance());
    const std::string language = self->selectedId;
    const auto downloading =
        RemoteAssetsClient::DownloadNewer(std::move(client), language, self->texts.Version());
    const Engine::Result<std::string> json = co_await downloading;
    if (!json) co_return json.error();
    if (json->empty()) co_return false;
    const Engine::Result<> kept = KeepNewerLanguage(language, *json);
    if (!kept) co_return kept.error();
    // Whoever chose another language meanwhile sees them next time.
    if (self && self->selectedId == language) self->Speak(language);
    co_return true;
}

}  // namespace Vuderaz::Localization
