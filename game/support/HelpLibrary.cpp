/*
 * Loads the help topics with their articles and finds them by id, by page name or by words. The
 * constructor reads each page once and keeps its html, its title and a simplified copy of its
 * text; Search simplifies the query in the same way, so that both can be compared letter by
 * letter. The finders return pointers into topics, so these must not be used once the library is
 * replaced or destroyed.
 */
#include "game/support/HelpLibrary.h"

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/storage/Content.h"
#include "engine/storage/FileUtils.h"
#include "engine/storage/Files.h"
#include "localization/Localizer.h"

namespace Rivoze::Support {
namespace {

using Vuderaz::Localization::Localizer;

std::string ReadPage(const std::string& page, const std::string& language) {
    const Engine::Content& content = Engine::Content::Current();
    const std::string name = std::string(HelpLibrary::folder) + '/' + page + '.';
    // The wanted language comes first, then English. A page found in neither is logged and gives
    // an empty text, and its article stays in the topic with an empty title.
    for (const std::string& wanted : {language, std::string("en")}) {
        const auto file = content.Find(name + wanted, {".html"});
        if (file) return Engine::ReadWholeFile(*file).value_or("");
    }
    Engine::LogError("The help lacks " + page);
    return {};
}

std::string TitleOf(std::string_view html) {
    constexpr std::string_view begin = "<title>", end = "</title>";
    const std::size_t from = html.find(begin), to = html.find(end);
    if (from == html.npos || to == html.npos) return {};
    // With the opening tag at 0 and the closing one at 12, the 7 characters of the former are
    // skipped and 12 - 0 - 7 = 5 are taken.
    return std::string(html.substr(from + begin.size(), to - from - begin.size()));
}

std::string WithoutTags(std::string_view html) {
    std::string text;
    bool isTag = false;
    for (const char letter : html) {
        // The order of the three tests drops both brackets: the flag is set before the letter
        // would be added, and cleared after. The blank keeps words apart that only a tag divides,
        // so "Buy" and "now" around a line break don't become one word.
        if (letter == '<') isTag = true;
        if (!isTag) text += letter;
        if (letter == '>') isTag = false, text += ' ';
    }
    return text;
}

// Small letters without accents, and a blank before each word.
std::string ForSearch(std::string_view text) {
    UErrorCode status = U_ZERO_ERROR;
    const icu::Normalizer2* parts = icu::Normalizer2::getNFDInstance(status);
    icu::UnicodeString letters = icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), text.size()));
    // Decomposing splits an accented letter into the plain one and a mark, which the loop then
    // drops without adding a blank. Other signs become one blank however many follow each other:
    // "Café-Bar!" ends as " cafe bar ". Without the normaliser, accents stay.
    letters.foldCase();
    if (U_SUCCESS(status)) letters = parts->normalize(letters, status);
    icu::UnicodeString plain(u' ');
    for (int i = 0; i < letters.length(); i = letters.moveIndex32(i, 1)) {
        const UChar32 letter = letters.char32At(i);
        if (u_isalnum(letter)) {
            plain.append(letter);
        } else if (u_charType(letter) != U_NON_SPACING_MARK && !plain.endsWith(u" ", 1)) {
            plain.append(u' ');
        }
    }
    std::string result;
    return plain.toUTF8String(result);
}

bool HasAll(std::string_view text, std::string_view words) {
    for (std::size_t begin = 0; begin < words.size();) {
        // Each word is taken with the blank before it, so it fits only where a word begins: " bar"
        // is found in " cafe barista ", but " ista" is not. The blank that may end the query is a
        // piece of its own and is skipped. A query without letters or digits is just that blank,
        // and fits all texts.
        const std::size_t end = std::min(words.find(' ', begin + 1), words.size());
        const std::string_view word = words.substr(begin, end - begin);
        if (word != " " && text.find(word) == text.npos) return false;
        begin = end;
    }
    return true;
}

}  // namespace

HelpLibrary::HelpLibrary(const std::string& language) {
    topics = Engine::FileUtils::LoadJsonFile<std::vector<Topic>>(std::string(folder) + "/topics").value();
    for (Topic& topic : topics) {
        for (Answer& answer : topic.articles) {
            answer.html = ReadPage(answer.page, language);
            answer.title = TitleOf(answer.html);
            // The topic's name goes in as well, so that a search for it finds the articles of the
            // topic.
            answer.words = ForSearch(Localizer::Localize(topic.name).text + WithoutTags(answer.html));
        }
    }
}

const Topic* HelpLibrary::FindTopic(std::int64_t id) const {
    const auto topic = std::ranges::find(topics, id, &Topic::id);
    return topic == topics.end() ? nullptr : &*topic;
}

const Topic* HelpLibrary::TopicOf(const Answer& answer) const {
    const auto topic = std::ranges::find_if(topics, [&](const Topic& one) {
        return std::ranges::find(one.articles, answer.id, &Answer::id) != one.articles.end();
    });
    return topic == topics.end() ? nullptr : &*topic;
}

// The topics are searched in their order, and the first fit wins if an id or a page name occurs
// twice.
template <class Fits>
const Answer* HelpLibrary::FindWhere(Fits fits) const {
    for (const Topic& topic : topics) {
        const auto answer = std::ranges::find_if(topic.articles, fits);
        if (answer != topic.articles.end()) return &*answer;
    }
    return nullptr;
}

const Answer* HelpLibrary::Find(std::int64_t id) const {
    return FindWhere([&](const Answer& answer) { return answer.id == id; });
}

const Answer* HelpLibrary::FindPage(std::string_view page) const {
    return FindWhere([&](const Answer& answer) { return answer.page == page; });
}

std::vector<const Answer*> HelpLibrary::Search(std::string_view text) const {
    const std::string wanted = ForSearch(text);
    std::vector<const Answer*> inTitle, inText;
    for (const Topic& topic : topics) {
        for (const Answer& answer : topic.articles) {
            // Articles with all words in the title come before those that need their text, and
            // each group keeps the order of the library. The else keeps an article from being
            // listed twice.
            if (HasAll(ForSearch(answer.title), wanted)) {
                inTitle.push_back(&answer);
            } else if (HasAll(answer.words, wanted)) {
                inText.push_back(&answer);
            }
        }
    }
    inTitle.insert(inTitle.end(), inText.begin(), inText.end());
    return inTitle;
}

}  // namespace Rivoze::Support
