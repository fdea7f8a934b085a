#pragma once

#include <string>
#include <vector>

#include "backend/Service.h"
#include "backend/live/Plans.h"

namespace Backend::Live {

struct Card {
    int index = 0;
    std::string name, picture;
    int rarity = 0;
};
struct Set {
    std::string name, picture;
    std::vector<Card> cards;
};
struct Chapter {
    std::string name;
    std::vector<Set> sets;
};

struct AlbumPlan {
    std::string name;
    bool isWarmUp = false;
    int from = 0, days = 0;
    std::vector<std::string> parks;
    // What comes when each is whole.
    Prize set, chapter, album;

    static auto Fields() {
        using Own = AlbumPlan;
        return Engine::Members<&Own::name, Engine::Optional(&Own::isWarmUp), &Own::from, &Own::days,
                               &Own::parks, &Own::set, &Own::chapter, &Own::album>();
    }
    const Prize& PrizeFor(const std::string& part) const {
        return part == "set" ? set : part == "chapter" ? chapter : album;
    }

    // One for each park, with a set for each area and a card for each attraction. None where these can't be
    // told: nobody has the album then.
    std::vector<Chapter> chapters;
};

struct PackPlan {
    // How likely each rarity of a card is, per cent: { "1": 60, "2": 40 }
    struct Chances {
        std::vector<std::pair<int, double>> byRarity;
    };

    int id = 0;
    std::string name, picture;
    int sure = 0;
    std::vector<Chances> cards;

    static auto Fields() {
        using Own = PackPlan;
        return Engine::Members<&Own::id, &Own::name, &Own::picture, &Own::sure, &Own::cards>();
    }
};

void ReadFrom(const Engine::Json& json, PackPlan::Chances& chances);

struct AlbumTable {
    // Throws Engine::DataError for a table with a fault. What only a park's own files have wrong is told, and
    // costs the albums of that park.
    static AlbumTable Load();

    int season = 0;
    std::vector<int> rarity;
    std::vector<AlbumPlan> albums;
    std::vector<PackPlan> packs;

    static auto Fields() {
        using Own = AlbumTable;
        return Engine::Members<&Own::season, &Own::rarity, &Own::albums, &Own::packs>();
    }
};

// One of the season.
struct Album {
    int id = 0;
    const AlbumPlan* plan = nullptr;
    Engine::DateTime begin, end;
};

// Seasons count on from 1, and each has the same albums.
int SeasonNow(const Call& call);
std::vector<Album> AlbumsOf(const Call& call, int season);
std::vector<Album> RunningAlbums(const Call& call);

}  // namespace Backend::Live
