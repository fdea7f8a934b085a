#include "engine/core/Text.h"

#include <unicode/bytestream.h>
#include <unicode/casemap.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

namespace Engine {
namespace {

constexpr char32_t broken = 0xFFFD;

template <class Visit>
void ForEachCodePoint(std::string_view text, Visit visit) {
    for (std::size_t place = 0; place < text.size();) {
        UChar32 codePoint;
        U8_NEXT_OR_FFFD(text.data(), place, text.size(), codePoint);
        visit(static_cast<char32_t>(codePoint));
    }
}

void Append(std::string& text, char32_t codePoint) {
    if (codePoint > 0x10FFFF || U_IS_SURROGATE(codePoint)) codePoint = broken;
    char bytes[U8_MAX_LENGTH];
    int length = 0;
    U8_APPEND_UNSAFE(bytes, length, codePoint);
    text.append(bytes, length);
}

// ICU writes into a sink and reports through a status; both stay here.
template <class Change>
std::string Changed(std::string_view text, std::string_view language, Change change) {
    std::string changed;
    changed.reserve(text.size());
    icu::StringByteSink<std::string> sink(&changed);
    UErrorCode status = U_ZERO_ERROR;
    change(std::string(language).c_str(), icu::StringPiece(text.data(), static_cast<int>(text.size())), sink,
           status);
    return changed;
}

}  // namespace

std::u32string ToCodePoints(std::string_view text) {
    std::u32string codePoints;
    codePoints.reserve(text.size());
    ForEachCodePoint(text, [&](char32_t codePoint) { codePoints.push_back(codePoint); });
    return codePoints;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    ForEachCodePoint(text, [&](char32_t codePoint) {
        if (codePoint <= 0xFFFF) {
            units.push_back(static_cast<char16_t>(codePoint));
        } else {
            units.push_back(U16_LEAD(codePoint));
            units.push_back(U16_TRAIL(codePoint));
        }
    });
    return units;
}

std::string ToUtf8(std::u32string_view codePoints) {
    std::string text;
    text.reserve(codePoints.size());
    for (const char32_t codePoint : codePoints) Append(text, codePoint);
    return text;
}

std::string ToUtf8(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (std::size_t place = 0; place < units.size();) {
        UChar32 codePoint;
        U16_NEXT(units.data(), place, units.size(), codePoint);
        Append(text, codePoint);
    }
    return text;
}

std::size_t CountCodePoints(std::string_view text) {
    std::size_t count = 0;
    ForEachCodePoint(text, [&](char32_t) { ++count; });
    return count;
}

std::string ToUpper(std::string_view text, std::string_view language) {
    return Changed(text, language, [](auto locale, auto from, auto& to, auto& status) {
        icu::CaseMap::utf8ToUpper(locale, 0, from, to, nullptr, status);
    });
}

std::string ToLower(std::string_view text, std::string_view language) {
    return Changed(text, language, [](auto locale, auto from, auto& to, auto& status) {
        icu::CaseMap::utf8ToLower(locale, 0, from, to, nullptr, status);
    });
}

std::string ToTitleCase(std::string_view text, std::string_view language) {
    return Changed(text, language, [](auto locale, auto from, auto& to, auto& status) {
        icu::CaseMap::utf8ToTitle(locale, 0, nullptr, from, to, nullptr, status);
    });
}

std::string ToFirstUpper(std::string_view text, std::string_view language) {
    std::size_t first = 0;
    if (!text.empty()) U8_FWD_1(text.data(), first, text.size());
    return ToUpper(text.substr(0, first), language) + ToLower(text.substr(first), language);
}

}  // namespace Engine
