#include "backend/live/Albums.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/storage/Content.h"

namespace Backend::Live {

using Engine::DateTime;
using Engine::Json;

namespace {

const DateTime first = DateTime::FromDate(2024, 1, 1);

// "Dinosaur Island" is written "dinosaur_island".
std::string AsKey(const std::string& text) {
    std::string key = Engine::ToLower(text);
    std::ranges::replace(key, ' ', '_');
    return key;
}

// A file of the game's content. None of them changes while the servers run.
const Json& ReadContent(const Call& call, const std::string& name) {
    static std::map<std::string, Json> all;
    Json& content = all[name];
    if (content.is_null()) {
        const Engine::Content files(call.settings.content);
        Engine::DataReader::Within(name, [&] { content = Rules::ReadContent(name); });
    }
    return content;
}

std::vector<Chapter> ChaptersOf(const Call& call, const Json& plan) {
    const std::vector<int> rarities = Engine::ReadAs<std::vector<int>>(Content::Of(call).albums["rarity"]);
    const Json& looks = ReadContent(call, "tables/SectionLooks");
    std::vector<Chapter> chapters;
    int cards = 0;
    for (const std::string name : plan["parks"]) {
        const Json& park = ReadContent(call, "Parks/json/" + name);
        Chapter& chapter = chapters.emplace_back();
        chapter.name = park["name"];
        for (const Json& section : park["sections"]) {
            const std::string area = section["name"];
            Set& set = chapter.sets.emplace_back();
            set.name = "section_" + AsKey(area);
            const std::string drawings = "attractions/" + looks.at(area)["attractions"].get<std::string>();
            for (std::size_t i = 0; i < section["sectionItems"].size(); ++i) {
                const std::string number = std::to_string(i + 1);
                set.cards.push_back({cards++, "attraction_" + AsKey(area) + "_" + number,
                                     drawings + "-" + number, rarities[i % rarities.size()]});
            }
            // Its landmark stands for it.
            set.picture = std::ranges::max_element(set.cards, {}, &Card::rarity)->picture;
        }
    }
    // The best card of all.
    const int best = std::ranges::max(rarities);
    for (Card& card : chapters.back().sets.back().cards) {
        if (card.rarity == best) ++card.rarity;
    }
    return chapters;
}

}  // namespace

int SeasonNow(const Call& call) {
    const int days = Content::Of(call).albums["season"];
    const auto since = Engine::Clock::Current().UtcNow() - first;
    return static_cast<int>(std::chrono::floor<std::chrono::days>(since).count() / days) + 1;
}

std::vector<Album> AlbumsOf(const Call& call, int season) {
    const Json& all = Content::Of(call).albums;
    const DateTime begin = first + std::chrono::days(all["season"].get<int>()) * (season - 1);
    std::vector<Album> albums;
    for (const Json& plan : all["albums"]) {
        Album& album = albums.emplace_back();
        album.id = season * 10 + static_cast<int>(albums.size());
        album.plan = &plan;
        album.begin = begin + std::chrono::days(plan["from"].get<int>());
        album.end = album.begin + std::chrono::days(plan["days"].get<int>());
        album.chapters = ChaptersOf(call, plan);
    }
    return albums;
}

std::vector<Album> RunningAlbums(const Call& call) {
    const DateTime now = Engine::Clock::Current().UtcNow();
    std::vector<Album> albums = AlbumsOf(call, SeasonNow(call));
    std::erase_if(albums, [&](const Album& album) { return now < album.begin || album.end <= now; });
    return albums;
}

}  // namespace Backend::Live
