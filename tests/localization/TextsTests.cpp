/*
 * Holds the game's text tables against the languages they must cover and against the places that
 * name their keys. The fixture loads the language list from the metadata and each table under
 * localization/texts once per test, through a runtime with a hand-driven clock. The first test
 * judges the tables themselves, the second searches sources and content for keys and looks them
 * up. Problems are gathered as strings or soft failures, so that one run tells them all instead of
 * stopping at the first.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>

#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/frame/Runtime.h"
#include "engine/storage/Files.h"
#include "engine/text/MarkedText.h"
#include "localization/LanguageData.h"

namespace Vuderaz::Localization {
namespace {

namespace fs = std::filesystem;
using Engine::Json;

// All that the game says, and whether it says it in each of its languages.
class TextsTest : public testing::Test {
protected:
    TextsTest() {
        const std::string metaData = *runtime.content.Text("localization/localization_metadata");
        languages =
            Engine::ReadAs<std::vector<std::string>>(Engine::ParseJson(metaData)["build_time_languages"]);
        for (const std::string& file : runtime.content.List("localization/texts"))
            texts.emplace_back(file, Engine::ParseJson(*runtime.content.Text(file)));
    }

    // What every translation of a text has in common: {0}, <b>, <sprite=ui/coin>.
    static std::multiset<std::string> Marks(const std::string& text) {
        // In "<b>{0}</b>" this finds "<b>" and "</b>". The multiset forgets the order, since a
        // translation may turn a sentence round, but keeps the count: a mark that is doubled or
        // dropped makes the sets differ.
        static const std::regex mark("<[^<>]+>");
        const std::vector<std::string> placeholders = Placeholders(text);
        std::multiset<std::string> marks(placeholders.begin(), placeholders.end());
        for (std::sregex_iterator at(text.begin(), text.end(), mark), end; at != end; ++at)
            marks.insert(at->str());
        return marks;
    }

    // Marks are taken out first, so that the letters of a tag aren't tested. Blanks, control
    // characters and the sign that stands for a picture need no font. A letter is missing only if
    // neither the own font nor another one has it, and it is listed as often as it occurs.
    std::string LettersWithoutFont(const std::string& text) {
        std::u32string missing;
        for (const char32_t letter : Engine::MarkedText(text, {}).plain) {
            const bool isSeen = letter > ' ' && letter != Engine::MarkedText::pictureMark;
            if (isSeen && !runtime.fonts.Own(700).Has(letter) && !runtime.fonts.OtherWith(letter))
                missing += letter;
        }
        return Engine::ToUtf8(missing);
    }

    std::vector<std::string> WhatIsWrong(const Json& translations, bool isDrawnByTheGame) {
        std::vector<std::string> problems;
        const std::string english = translations.value("en", "");
        for (const std::string& language : languages) {
            const std::string text = translations.value(language, "");
            // An absent text and an empty one count alike, and there is nothing more to compare in
            // either.
            if (text.empty()) {
                problems.push_back("lacks " + language);
                continue;
            }
            if (Marks(text) != Marks(english))
                problems.push_back(language + " has other placeholders or marks");
            const std::string letters = isDrawnByTheGame ? LettersWithoutFont(text) : "";
            if (!letters.empty()) problems.push_back(language + " has letters without font: " + letters);
        }
        // Comparing sizes is enough: if a foreign language took the place of a known one, the
        // sizes would match, but the loop above has already told which one is lacking.
        if (translations.size() > languages.size()) problems.emplace_back("has a language that nobody knows");
        try {
            // Only whether this throws matters, not its result. English stands for all languages
            // here, because the loop has compared their placeholders with the English ones.
            Engine::Format(english, 1, 2, 3, 4, 5, 6, 7, 8, 9);
        } catch (const Engine::FormatError& error) {
            problems.emplace_back(error.what());
        }
        return problems;
    }

    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    std::vector<std::string> languages;
    std::vector<std::pair<std::string, Json>> texts;
};

TEST_F(TextsTest, EachStandsInAllLanguages) {
    std::set<std::string> keys;
    for (const auto& [file, entries] : texts) {
        // The device shows these, with fonts of its own.
        const bool isDrawnByTheGame = !file.ends_with("notifications");
        for (const auto& [key, translations] : entries.items()) {
            // The set spans all files, so a key is refused even if its two entries stand in
            // different tables.
            EXPECT_TRUE(keys.insert(key).second)
                << file << ": '" << key << "' stands in another file as well";
            for (const std::string& problem : WhatIsWrong(translations, isDrawnByTheGame))
                ADD_FAILURE() << file << ": '" << key << "' " << problem;
        }
    }
    // Without this the test would pass when no table was found, since the loops would then have
    // nothing to check.
    EXPECT_GE(keys.size(), 50u);
}

// A key that nobody wrote a text for would be shown to the player as it is.
TEST_F(TextsTest, EachKeyThatTheGameNamesHasOne) {
    std::set<std::string> keys;
    for (const auto& [file, entries] : texts) {
        for (const auto& [key, translations] : entries.items()) keys.insert(key);
    }
    // In code, in templates and scenes, and in tables.
    const std::regex naming(
        R"re((?:Localize\(\s*|"LocalizedText": *\{[^}]*"key": *|LocalizationKey": *)"([^"]+)")re");
    // The expression's only group is the key: Localize("shop.title") gives shop.title. A key that
    // is put together while the game runs is not found this way.
    for (const char* room :
         {"game", "liveops", "support", "content/templates", "content/scenes", "content/tables"}) {
        // With an error code, a folder that doesn't exist gives an empty walk instead of an
        // exception.
        std::error_code ignored;
        for (const auto& entry :
             fs::recursive_directory_iterator(fs::path(LOOPRIDE_SOURCE) / room, ignored)) {
            if (!entry.is_regular_file()) continue;
            const std::string text = Engine::ReadWholeFile(entry.path()).value_or("");
            for (std::sregex_iterator at(text.begin(), text.end(), naming), end; at != end; ++at) {
                const std::string key = (*at)[1];
                EXPECT_TRUE(keys.contains(key)) << entry.path() << " names '" << key << "'";
            }
        }
    }
}

}  // namespace
}  // namespace Vuderaz::Localization
