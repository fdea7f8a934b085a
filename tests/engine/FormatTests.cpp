/*
 * Compares formatting and Unicode text helpers with tables of expected output. The placeholder and
 * number format tests feed Format and FormatNumber, which write the same text whatever the
 * language, while FormatFor takes a language tag and uses its separators. Patterns that can't be
 * met must throw FormatError, whereas broken letters become U+FFFD and never throw. The rest
 * covers stripping foreign names down to plain letters and changing case by language.
 */
#include "engine/core/Format.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/core/PlainName.h"
#include "engine/core/Text.h"

namespace Engine {
namespace {

// Space has the value 1, and 500 belongs to no enumerator, so the table sees both a named value
// and one that must fall back to its number.
enum class Park { Dinosaur, Space };

TEST(FormatTest, MachinesReadEveryKindOfValueTheSameEverywhere) {
    // Widths count letters, not bytes: "äöü" takes six bytes in UTF-8 but still gets two blanks to
    // fill five places, and a width of 2 cuts nothing off. Noise in the last digits of 0.1 + 0.2
    // is rounded away, and negative zero loses its sign.
    const std::pair<std::string, const char*> cases[]{
        {Format("{0} of {1}", 3, std::string("ten")), "3 of ten"},
        {Format("{1}{0}{1}", 'a', "b"), "bab"},
        {Format("{0} {1}", true, Park::Space), "True Space"},
        {Format("{0}", static_cast<Park>(500)), "500"},
        {Format("{{{0}}} }}{{", 1), "{1} }{"},
        {Format("[{0,5}|{0,-5}|{0,2}]", "äöü"), "[  äöü|äöü  |äöü]"},
        {Format("{0,4:D2}", 7), "  07"},
        {Format("{0} {1}", std::numeric_limits<std::int64_t>::min(),
                std::numeric_limits<std::uint64_t>::max()),
         "-9223372036854775808 18446744073709551615"},
        {Format("{0} {1} {2}", 0.15f * 100, 0.1 + 0.2, -0.0), "15 0.3 0"},
        {Format("{0} {1} {2} {3}", 100000.0, 1e15, 12345678.f, 0.00001), "100000 1E+15 1.234568E+07 1E-05"},
        {Format("{0} {1}", std::numeric_limits<double>::infinity(), std::numeric_limits<float>::quiet_NaN()),
         "Infinity NaN"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(FormatTest, APlaceholderThatCantBeFilledIsAnError) {
    // One argument is passed, so index 1 is already out of range. In "{{0}" the doubled brace is a
    // literal one, which leaves the closing brace without a partner.
    for (const char* pattern :
         {"{1}", "{", "}", "a } b", "{0", "{}", "{x}", "{0,}", "{0 1}", "{-1}", "{0:Q}", "{0:0x0}",
          "{99999999999999999999999}", "{0:D99x}", "{0:D100}", "{0,99999999}", "{{0}"}) {
        EXPECT_THROW(Format(pattern, 1), FormatError) << pattern;
    }
    // D takes whole numbers, so a fraction is refused rather than rounded.
    EXPECT_THROW(Format("{0:D2}", 1.5), FormatError);
}

TEST(FormatTest, NumbersFollowTheirFormat) {
    // A null expected text means that the format must throw. Halves round away from zero (0.25
    // gives 0.3), a carry may add a digit (9.96 gives 10.0), and what rounds to zero has no minus
    // sign. Hex uses the width of the number's own type, so an int8 of -1 is FF.
    const struct {
        Number number;
        const char *format, *expected;
    } cases[]{
        {5, "D2", "05"},
        {-5, "D2", "-05"},
        {0, "D1", "0"},
        {255, "X2", "FF"},
        {10, "x4", "000a"},
        {std::int8_t(-1), "X", "FF"},
        {1234567, "n0", "1,234,567"},
        {-999, "N0", "-999"},
        {0, "n0", "0"},
        {1234.5, "N2", "1,234.50"},
        {0.25, "F1", "0.3"},
        {9.96, "F1", "10.0"},
        {99.5, "N0", "100"},
        {0.04, "F1", "0.0"},
        {-0.04, "F1", "0.0"},
        {7, "00", "07"},
        {123, "00", "123"},
        {59.4, "{", nullptr},
        {2.5, "0", "3"},
        {12.345f, "0.#", "12.3"},
        {999.999f, "0.#", "1000"},
        {1.234567f, "0.###", "1.235"},
        {12, "0.###", "12"},
        {0.5, "#.0", ".5"},
        {0.05, "0.#", "0.1"},
        {1234, "#,##0.00", "1,234.00"},
    };
    for (const auto& [number, format, expected] : cases) {
        if (expected) {
            EXPECT_EQ(FormatNumber(number, format), expected) << format;
        } else {
            EXPECT_THROW(FormatNumber(number, format), FormatError);
        }
    }
}

TEST(FormatTest, PeopleReadNumbersInTheirLanguage) {
    const std::pair<const char*, const char*> cases[]{
        {"en", "1,234,567.5"},    {"de", "1.234.567,5"},           {"es", "1.234.567,5"},
        {"pt-BR", "1.234.567,5"}, {"fr", "1\u00a0234\u00a0567,5"}, {"ar", "1,234,567.5"},
        {"", "1,234,567.5"},
    };
    for (const auto& [language, expected] : cases)
        EXPECT_EQ(FormatFor(language, "{0:N1}", 1234567.5), expected);
    // The custom pattern has no grouping, so 1234.5 keeps its four digits together but still takes
    // the German decimal comma.
    EXPECT_EQ(FormatFor("de", "{0:n0} {0:0.#}", 1234.5), "1.235 1234,5");
    // Four digits are grouped in Spanish too.
    EXPECT_EQ(FormatFor("es", "{0:n0}", 1234), "1.234");
}

TEST(TextTest, BrokenLettersNeitherFailNorSwallowTheirNeighbours) {
    // A cut-off sequence such as E2 82 becomes one U+FFFD, but C0 can't begin any letter, so C0 AF
    // becomes two. The z behind them must survive.
    const std::pair<std::string, std::u32string> cases[]{
        {"aß€😀", U"aß€😀"}, {"a\xFFz", U"a\uFFFDz"}, {"\xE2\x82", U"\uFFFD"}, {"\xC0\xAFz", U"\uFFFD\uFFFDz"},
        {"", U""},
    };
    for (const auto& [text, codePoints] : cases) {
        EXPECT_EQ(ToCodePoints(text), codePoints);
        EXPECT_EQ(CountCodePoints(text), codePoints.size());
        // The way through UTF-16 must give the same bytes as the way through code points,
        // replacements included.
        EXPECT_EQ(ToUtf8(ToUtf16(text)), ToUtf8(codePoints));
    }
    EXPECT_EQ(ToUtf16("😀"), u"😀");
    // A high surrogate without its partner is replaced alone, and the letter after it stays.
    EXPECT_EQ(ToUtf8(std::u16string{0xD83D, u'a'}), "\uFFFDa");
    EXPECT_EQ(ToUtf8(std::u32string{0xD800, 0x110000}), "\uFFFD\uFFFD");
}

TEST(TextTest, NamesOfOthersMeanNothingButTheirLetters) {
    std::string zalgo = "a";
    for (int i = 0; i < 100'000; ++i) zalgo += "\u0301";
    // A "<" goes where a tag could begin but stays before the 3. Both go from "<<b>b>", since
    // removing one would leave a working tag. The joiner inside the emoji is kept while the one at
    // the end is dropped, and a letter keeps at most three of its marks.
    const std::pair<std::string, std::string> cases[]{
        {"Zoë 👩‍🚀", "Zoë 👩‍🚀"},
        {"I <3 you", "I <3 you"},
        {"<size=5000%>Ann</size>", "size=5000%>Ann/size>"},
        {"<<b>b>", "b>b>"},
        {"Ann\n\t\u202Ebob\u200D", "Annbob"},
        {std::string(200, 'x'), std::string(40, 'x')},
        {zalgo, "a\u0301\u0301\u0301"},
        {"", ""},
    };
    for (const auto& [name, plain] : cases) EXPECT_EQ(PlainName(name), plain);
}

TEST(TextTest, CasesFollowTheLanguage) {
    // The ß becomes two letters, so the result may be longer than the input.
    EXPECT_EQ(ToUpper("Größe élan", "de"), "GRÖSSE ÉLAN");
    EXPECT_EQ(ToUpper("izmir", "tr"), "İZMİR");
    EXPECT_EQ(ToUpper("izmir"), "IZMIR");
    EXPECT_EQ(ToLower("ÉTÉ", "fr"), "été");
    // A hyphen begins a new word, an apostrophe doesn't.
    EXPECT_EQ(ToTitleCase("the GREAT park-ride, don't stop", "en"), "The Great Park-Ride, Don't Stop");
    EXPECT_EQ(ToFirstUpper("éLAN VITAL", "fr"), "Élan vital");
    EXPECT_EQ(ToFirstUpper(""), "");
}

}  // namespace
}  // namespace Engine
