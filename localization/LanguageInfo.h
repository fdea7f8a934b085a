#pragma once

#include <span>
#include <string>
#include <string_view>

namespace Engine {
struct DeviceLocale;
}

namespace Vuderaz::Localization {

enum class LanguageEnum {
    English,
    Portuguese,
    ChineseSimplified,
    ChineseTraditional,
    Japanese,
    Spanish,
    Korean,
    Italian,
    Turkish,
    French,
    German,
    Russian,
    Arabic,
    Romanian,
    Ukrainian,
    Unknown,
};

// A language that texts are written in.
struct LanguageInfo {
    LanguageEnum language = LanguageEnum::Unknown;
    // As those call it who speak it.
    std::string displayName;
    // How its ids begin.
    std::string code;
    // What its texts are filed under: "pt-BR". The tag by which its numbers and letters are known as well.
    std::string id;

    // The language that an id stands for. One that nobody knows here goes by its id.
    static LanguageInfo Of(std::string id);

    // "pt", "pt-BR" and "pt-PT" are all Portuguese.
    bool Recognises(std::string_view otherId) const;
    bool IsRightToLeft() const { return language == LanguageEnum::Arabic; }
};

// The first language that an id may stand for; none when there is no such one.
const LanguageInfo* FindLanguageInfo(std::span<const LanguageInfo> languages, std::string_view id);

// The language in which to greet a player whose device speaks this: the same one from wherever it comes, else
// English.
const LanguageInfo* DefaultLanguage(std::span<const LanguageInfo> languages,
                                    const Engine::DeviceLocale& device);

}  // namespace Vuderaz::Localization
