/*
 * Keeps the chosen language and its texts, and brings the screen into step when either changes.
 * The choice lives in the preferences under one key, and a new one goes through Speak, which sets
 * the id, loads the texts and only then refreshes the screen. The chosen id and the language of
 * the loaded texts may differ, since a default stands in for a choice that can't be read. Newer
 * texts from the server take the same path through Speak once they are kept.
 */
#include "localization/Localization.h"

#include "engine/core/DeviceLocale.h"
#include "engine/core/Journal.h"
#include "engine/storage/PreferenceStore.h"
#include "engine/text/TextStyles.h"
#include "localization/LanguageFiles.h"
#include "localization/LocalizedText.h"

namespace Vuderaz::Localization {
namespace {

using Engine::PreferenceStore;

constexpr std::string_view selectedLanguageKey = "Localization.SelectedLanguage";

// Only a strictly higher version counts: an offer equal to what is known is refused, and so is one
// whose version can't be parsed.
bool AreNewer(const LocalizationInfo& offered, const TextsVersion& known) {
    const std::string* text = offered.metadata.Find(std::string(LanguageData::versionKey));
    const std::optional<TextsVersion> version = ParseTextsVersion(text ? *text : "");
    if (!version) Engine::LogError("The newest texts have no version, and are left where they are");
    return version && *version > known;
}

}  // namespace

void Localization::WhenCreated() {
    Singleton::WhenCreated();
    languages = ReadLanguages();
    PreferenceStore& preferences = PreferenceStore::Current();
    const LanguageInfo* greeting = DefaultLanguage(languages, Engine::DeviceLocale::Current());
    // An empty preference means that no choice was made yet. The default is written down as the
    // choice, so a later change of the device's language doesn't alter it.
    if (greeting && preferences.Get(selectedLanguageKey, "").empty())
        preferences.Set(selectedLanguageKey, greeting->id);
    selectedId = preferences.Get(selectedLanguageKey, "");
    LoadTexts();
    // Subscribed only after the first load, so the default stored above doesn't set off a second
    // one.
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

// Tries the chosen language first, then the default. selectedId stays as chosen even when the
// default steps in.
void Localization::LoadTexts() {
    std::string id = selectedId;
    std::optional<LanguageData> read = ReadLanguage(id);
    const LanguageInfo* greeting = DefaultLanguage(languages, Engine::DeviceLocale::Current());
    if (!read && greeting) {
        id = greeting->id;
        read = ReadLanguage(id);
    }
    // With neither readable, the former texts and styles stay together as they were.
    if (!read) return;
    // Replaces the whole set, and with it whatever TrySetRawValue has put in.
    texts = std::move(*read);
    Engine::TextStyles& styles = Engine::TextStyles::Current();
    styles.language = id;
    // Direction follows the texts really loaded: if Arabic is chosen but English stands in, the
    // layout runs left to right.
    styles.isRightToLeft = LanguageInfo::Of(id).IsRightToLeft();
}

bool Localization::TrySetRawValue(const std::string& key, const std::string& text) {
    if (key.empty() || text.empty()) return false;
    texts.Set(key, text);
    RefreshScreen();
    return true;
}

void Localization::SetStringFormatter(std::unique_ptr<StringFormatter> wanted) {
    // Formatter() dereferences this pointer, so it must never become null.
    formatter = wanted ? std::move(wanted) : std::make_unique<StringFormatter>();
    RefreshScreen();
}

void Localization::RefreshScreen() {
    Engine::World::Current().VisitActive([](const Engine::SceneObject& object) {
        // Without a key, the label says something else.
        if (auto* text = object.Get<LocalizedText>(); text && !text->Key().empty()) text->Refresh();
        return true;
    });
    // Comes after the labels, so listeners find them already in the new language.
    languageChanged();
}

Engine::Task<LocalizationStatus> Localization::DownloadFromRemoteAssets(RemoteAssetsClient client) {
    // The handle and the copied id outlast the wait below, during which the game object may go or
    // the choice may change.
    const Engine::Handle<Localization> self(Instance());
    const std::string language = self->selectedId;
    // Others stand in for a language that isn't here yet.
    const std::optional<LanguageData> known = ReadLanguage(language);
    const auto downloading = RemoteAssetsClient::DownloadLocalizationFile(
        std::move(client), language,
        [known = known ? known->Version() : TextsVersion()](const LocalizationInfo& info) {
            return AreNewer(info, known);
        });
    const LocalizationStatus status = co_await downloading;
    // Whoever chose another language meanwhile sees them next time.
    if (status == LocalizationStatus::SameLanguageDownloaded && self && self->selectedId == language)
        self->Speak(language);
    co_return status;
}

}  // namespace Vuderaz::Localization
