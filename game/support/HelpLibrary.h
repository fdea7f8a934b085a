#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Members.h"

namespace Rivoze::Support {

// One of the pages that help players, in their language.
struct Answer {
    std::int64_t id = 0;
    // "shields" for "help/shields.de.html"
    std::string page;

    // The player's question, as the page has it.
    std::string title;
    std::string html;
    // All that it says, and its topic's name, for the search.
    std::string words;

    static auto Fields() { return Engine::Members<&Answer::id, &Answer::page>(); }
};

struct Topic {
    std::int64_t id = 0;
    // The key of its text.
    std::string name;
    std::string picture;
    std::vector<Answer> articles;

    static auto Fields() {
        return Engine::Members<&Topic::id, &Topic::name, &Topic::picture, &Topic::articles>();
    }
};

// All answers, by topics, as "help/topics.json" lists them. English stands in for a language that lacks one.
class HelpLibrary {
public:
    static constexpr const char* folder = "help";

    HelpLibrary() = default;
    explicit HelpLibrary(const std::string& language);

    const std::vector<Topic>& Topics() const { return topics; }
    const Topic* FindTopic(std::int64_t id) const;
    const Topic* TopicOf(const Answer& answer) const;
    const Answer* Find(std::int64_t id) const;
    const Answer* FindPage(std::string_view page) const;

    // Those that have every word of it, or its beginning: first where the questions have them, then the
    // others. Capitals and accents don't matter.
    std::vector<const Answer*> Search(std::string_view text) const;

private:
    template <class Fits>
    const Answer* FindWhere(Fits fits) const;

    std::vector<Topic> topics;
};

}  // namespace Rivoze::Support
