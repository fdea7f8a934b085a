#pragma once

#include "backend/live/LiveWorld.h"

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
// One of the season: a chapter for each of its parks, a set for each area, a card for each attraction.
struct Album {
    int id = 0;
    const Engine::Json* plan = nullptr;
    Engine::DateTime begin, end;
    std::vector<Chapter> chapters;
};

// Seasons count on from 1, and each has the same albums.
int SeasonNow(const Call& call);
std::vector<Album> AlbumsOf(const Call& call, int season);
std::vector<Album> RunningAlbums(const Call& call);

}  // namespace Backend::Live
