/*
 * Builds the card albums from their table and the parks' files, and works out which of them run at
 * a given time. Load reads and checks the table first, since ChaptersOf relies on its rarities,
 * and then fills in each plan's chapters. A plan whose parks have a fault keeps none, and AlbumsOf
 * passes over it. Seasons are computed from the clock and the table's length of a season, and
 * nothing about them is stored. Each Album points into the loaded table, which must outlive it.
 */
#include "backend/live/Albums.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

#include "backend/live/LiveWorld.h"
#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/core/Text.h"
#include "rules/Parks.h"

namespace Backend::Live {

using Engine::DataReader;
using Engine::DateTime;
using Engine::Json;

namespace {

// Season 1 begins here. Another day would shift all seasons, and with them the ids of the albums.
const DateTime first = DateTime::FromDate(2024, 1, 1);

// "Dinosaur Island" is written "dinosaur_island".
std::string AsKey(const std::string& text) {
    std::string key = Engine::ToLower(text);
    std::ranges::replace(key, ' ', '_');
    return key;
}

// The drawings of an area.
struct Look {
    std::string attractions;
    static auto Fields() { return Engine::Members<&Look::attractions>(); }
};

std::vector<Chapter> ChaptersOf(const std::vector<std::string>& parks, const std::vector<int>& rarities) {
    DataReader::Expect(!parks.empty(), "it has no parks");
    const auto looks =
        Engine::ReadAs<Engine::OrderedMap<std::string, Look>>(Rules::ReadContent("tables/SectionLooks"));
    std::vector<Chapter> chapters;
    int cards = 0;
    for (const std::string& name : parks) {
        const auto park = Rules::LoadFile<Rules::ParkInfo>("Parks/json/" + name);
        Chapter& chapter = chapters.emplace_back();
        chapter.name = park.name;
        for (const Rules::SectionInfo& section : park.sections) {
            const std::string& area = section.name;
            const Look* const look = looks.Find(area);
            // An empty area has to stop here, as the set's picture is taken from its highest card
            // below.
            if (!look || section.sectionItems.empty()) throw Engine::DataError("nothing to draw", area);
            Set& set = chapter.sets.emplace_back();
            set.name = "section_" + AsKey(area);
            const std::string drawings = "attractions/" + look->attractions;
            for (std::size_t i = 0; i < section.sectionItems.size(); ++i) {
                const std::string number = std::to_string(i + 1);
                // The index counts on through the whole album, while the numbers in names and
                // pictures start at 1 in each area. Rarities go round: with 1, 2, 3 listed, four
                // attractions get 1, 2, 3, 1.
                set.cards.push_back({cards++, "attraction_" + AsKey(area) + "_" + number,
                                     drawings + "-" + number, rarities[i % rarities.size()]});
            }
            // Its landmark stands for it.
            set.picture = std::ranges::max_element(set.cards, {}, &Card::rarity)->picture;
        }
    }
    // The best card of all.
    const int best = std::ranges::max(rarities);
    // Looks only at the last set of the last park. With 3 as the highest listed rarity, its cards
    // of 3 become 4, which no other card has.
    for (Card& card : chapters.back().sets.back().cards) {
        if (card.rarity == best) ++card.rarity;
    }
    return chapters;
}

}  // namespace

void ReadFrom(const Json& json, PackPlan::Chances& chances) {
    for (const auto& [name, chance] : Engine::ReadAs<Engine::OrderedMap<std::string, double>>(json)) {
        int rarity = 0;
        const bool isNumber =
            std::from_chars(name.data(), name.data() + name.size(), rarity).ec == std::errc();
        if (!isNumber) throw Engine::DataError("this is no rarity", name);
        chances.byRarity.emplace_back(rarity, chance);
    }
}

AlbumTable AlbumTable::Load() {
    AlbumTable table;
    DataReader::Within("tables/albums", [&] {
        DataReader::ForWhole().Read(Rules::ReadContent("tables/albums"), table);
        // SeasonNow divides by this.
        Rules::ExpectAtLeast(1, table.season, "season");
        // ChaptersOf takes a remainder by the length of this list and looks for its highest entry,
        // and an empty one allows neither.
        DataReader::Expect(!table.rarity.empty(), "no rarity is listed");
        for (const PackPlan& pack : table.packs)
            DataReader::Expect(!pack.cards.empty(), "a pack has no cards");
    });
    for (AlbumPlan& plan : table.albums) {
        try {
            // Assigned only when all parks have been read, so a fault leaves no half album behind.
            // It is logged, and the other albums go on.
            plan.chapters = ChaptersOf(plan.parks, table.rarity);
        } catch (const Engine::DataError& error) {
            Engine::LogError("The album '" + plan.name + "' is missing: " + error.what());
        }
    }
    return table;
}

int SeasonNow(const Call& call) {
    const int days = Content::Of(call).albums.season;
    const auto since = Engine::Clock::Current().UtcNow() - first;
    // With seasons of 30 days, days 0 to 29 after the first are season 1, and day 30 begins season
    // 2.
    return static_cast<int>(std::chrono::floor<std::chrono::days>(since).count() / days) + 1;
}

std::vector<Album> AlbumsOf(const Call& call, int season) {
    const AlbumTable& all = Content::Of(call).albums;
    const DateTime begin = first + std::chrono::days(all.season) * (season - 1);
    std::vector<Album> albums;
    int id = season * 10;
    for (const AlbumPlan& plan : all.albums) {
        // Counted before a missing album is passed over, so the others keep their ids. Season 3
        // has 31, 32 and so on; ten plans fit before season 4 begins with 41.
        ++id;
        if (plan.chapters.empty()) continue;
        const DateTime from = begin + std::chrono::days(plan.from);
        albums.push_back({id, &plan, from, from + std::chrono::days(plan.days)});
    }
    return albums;
}

std::vector<Album> RunningAlbums(const Call& call) {
    const DateTime now = Engine::Clock::Current().UtcNow();
    std::vector<Album> albums = AlbumsOf(call, SeasonNow(call));
    // The end itself is already outside. Only albums of the current season are asked for, so one
    // planned beyond its season's last day stops with the season.
    std::erase_if(albums, [&](const Album& album) { return now < album.begin || album.end <= now; });
    return albums;
}

}  // namespace Backend::Live
