/*
 * Tells which language an id like "pt-BR" means, and chooses one for the device. LanguageInfo::Of
 * asks the table entry by entry through Recognises, and FindLanguageInfo asks a given list in the
 * same way. DefaultLanguage tries several ids on that list, from the closest to the most general.
 * Ids are compared by how they begin, without regard to case, and the two kinds of Chinese by
 * region as well.
 */
#include "localization/LanguageInfo.h"

#include <algorithm>
#include <array>

#include "engine/core/DeviceLocale.h"
#include "engine/core/Text.h"

namespace Vuderaz::Localization {
namespace {

struct KnownLanguage {
    LanguageEnum language;
    const char* displayName;
    const char* code;
};

constexpr std::array knownLanguages{
    KnownLanguage{LanguageEnum::German, "Deutsch", "de"},
    KnownLanguage{LanguageEnum::English, "English", "en"},
    KnownLanguage{LanguageEnum::Spanish, "Español", "es"},
    KnownLanguage{LanguageEnum::French, "Français", "fr"},
    KnownLanguage{LanguageEnum::Italian, "Italiano", "it"},
    KnownLanguage{LanguageEnum::Portuguese, "Português", "pt"},
    KnownLanguage{LanguageEnum::Russian, "Русский", "ru"},
    KnownLanguage{LanguageEnum::Turkish, "Türkçe", "tr"},
    KnownLanguage{LanguageEnum::Arabic, "العربية", "ar"},
    KnownLanguage{LanguageEnum::Japanese, "日本語", "ja"},
    KnownLanguage{LanguageEnum::ChineseSimplified, "简体中文", "zh-Hans"},
    KnownLanguage{LanguageEnum::ChineseTraditional, "繁體中文", "zh-Hant"},
    KnownLanguage{LanguageEnum::Korean, "한국어", "ko"},
    KnownLanguage{LanguageEnum::Romanian, "Română", "ro"},
    KnownLanguage{LanguageEnum::Ukrainian, "Українська", "uk"},
};

bool BeginsWith(std::string_view id, std::string_view beginning) {
    // An id shorter than the beginning gives a shorter piece and so doesn't match.
    return Engine::ToLower(id.substr(0, beginning.size())) == Engine::ToLower(beginning);
}

// Taiwan, Hong Kong and Macau write the traditional signs, whatever else the id says.
bool IsTraditionalChinese(std::string_view id) {
    if (!BeginsWith(id, "zh-")) return false;
    if (BeginsWith(id, "zh-Hant")) return true;
    // The region is what follows the last dash, so "zh-Hans-HK" gives "HK" and counts as
    // traditional. There is a dash for certain, after the first check.
    const std::string region = Engine::ToUpper(id.substr(id.rfind('-') + 1));
    return region == "TW" || region == "HK" || region == "MO";
}

}  // namespace

LanguageInfo LanguageInfo::Of(std::string id) {
    for (const auto& [language, displayName, code] : knownLanguages) {
        LanguageInfo info{language, displayName, code, id};
        if (info.Recognises(id)) return info;
    }
    // An unknown language goes by its id as name and code, so it still recognises that id.
    return {LanguageEnum::Unknown, id, id, id};
}

bool LanguageInfo::Recognises(std::string_view otherId) const {
    switch (language) {
        case LanguageEnum::ChineseTraditional: return IsTraditionalChinese(otherId);
        case LanguageEnum::ChineseSimplified:
            // The two kinds exclude each other, so their order in the table doesn't matter.
            // "zh-CN" is neither, as it doesn't begin with "zh-Hans".
            return BeginsWith(otherId, code) && !IsTraditionalChinese(otherId);
        default: return BeginsWith(otherId, code);
    }
}

const LanguageInfo* FindLanguageInfo(std::span<const LanguageInfo> languages, std::string_view id) {
    const auto found = std::ranges::find_if(
        languages, [id](const LanguageInfo& language) { return language.Recognises(id); });
    // Points into the caller's list and is good for as long as that is.
    return found == languages.end() ? nullptr : &*found;
}

const LanguageInfo* DefaultLanguage(std::span<const LanguageInfo> languages,
                                    const Engine::DeviceLocale& device) {
    // A Chinese device doesn't say which signs it writes; outside the regions that say so they are the
    // simplified ones.
    const std::string chinese = device.language == "zh" ? "zh-Hans" : device.language;
    // A device with "zh" and "TW" finds traditional Chinese with the first id. With "CN" the first
    // finds neither kind, and "zh-Hans" then finds the simplified one. English comes last, and
    // without it in the list there is no default.
    for (const std::string& id : {device.language + '-' + device.country, chinese, std::string("en")}) {
        if (const LanguageInfo* found = FindLanguageInfo(languages, id)) return found;
    }
    return nullptr;
}

}  // namespace Vuderaz::Localization
