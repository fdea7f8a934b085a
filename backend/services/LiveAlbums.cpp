#include <algorithm>
#include <nlohmann/json.hpp>

#include "backend/live/LiveWorld.h"
#include "engine/core/Clock.h"
#include "engine/core/DateText.h"

namespace Backend {
namespace {

using Engine::DateTime;
using Engine::Json;
using namespace Live;

std::vector<int> CardsOf(const Call& call, const Album& album) {
    std::vector<int> cards;
    for (const Row& row : call.database.Run(
             "SELECT card FROM cards WHERE tenant = ? AND player = ? AND album = ? ORDER BY card",
             {call.player.tenant, call.player.id, album.id})) {
        cards.push_back(static_cast<int>(row.Number(0)));
    }
    return cards;
}

bool IsWhole(const Set& set, const std::vector<int>& held) {
    return std::ranges::all_of(
        set.cards, [&](const Card& card) { return std::ranges::binary_search(held, card.index); });
}
bool IsWhole(const Chapter& chapter, const std::vector<int>& held) {
    return std::ranges::all_of(chapter.sets, [&](const Set& set) { return IsWhole(set, held); });
}
bool IsWhole(const Album& album, const std::vector<int>& held) {
    return std::ranges::all_of(album.plan->chapters,
                               [&](const Chapter& chapter) { return IsWhole(chapter, held); });
}

// "album-132-set-4"
std::string NumberOf(const Album& album, const char* part, int index) {
    return "album-" + std::to_string(album.id) + "-" + part + (index >= 0 ? "-" + std::to_string(index) : "");
}

// Calls `visit(part, index, whole)` for all that pays when it is whole: sets, chapters, and the album itself.
template <class Visit>
void ForEachPart(const Album& album, const std::vector<int>& held, const Visit& visit) {
    int sets = 0, chapters = 0;
    for (const Chapter& chapter : album.plan->chapters) {
        for (const Set& set : chapter.sets) visit("set", sets++, IsWhole(set, held));
        visit("chapter", chapters++, IsWhole(chapter, held));
    }
    visit("album", -1, IsWhole(album, held));
}

Json Achievement(const Call& call, const Album& album, const char* part, int index, bool isWhole) {
    Json reward = Reward(call, album.plan->PrizeFor(part));
    reward["metadata"] = "";
    return {{"reward", reward},
            {"achieved", isWhole},
            {"claimed", isWhole && IsClaimed(call, NumberOf(album, part, index))}};
}

Json Describe(const Card& card) {
    return {{"index", card.index},
            {"name", card.name},
            {"rarity", card.rarity},
            {"catalog_asset_key", card.picture}};
}

Json Describe(const PackPlan& pack, int index) {
    return {{"id", pack.id},
            {"index", index},
            {"name", pack.name},
            {"num_cards", pack.cards.size()},
            {"catalog_asset_key", pack.picture}};
}

Json Scheduling(const Call& call, const Album& album) {
    const int season = Content::Of(call).albums.season;
    const auto date = [](DateTime time) { return Engine::ToIsoText(time); };
    const std::chrono::days again(season);
    return {{"start_date", date(album.begin)},
            {"end_date", date(album.end)},
            {"duration", album.plan->days},
            {"human_readable", ""},
            {"recurrence",
             {{"repeat_every", season},
              {"periodicity", "PERIODICITY_TYPE_DAILY"},
              {"next_occurrence",
               {{"start_date", date(album.begin + again)}, {"end_date", date(album.end + again)}}},
              {"weekdays", Json::array()}}}};
}

Json Describe(const Call& call, const Album& album) {
    const std::vector<int> held = CardsOf(call, album);
    int sets = 0, total = 0;
    Json chapters = Json::array(), packs = Json::array();
    for (const Chapter& chapter : album.plan->chapters) {
        Json described = Json::array();
        for (const Set& set : chapter.sets) {
            Json cards = Json::array();
            for (const Card& card : set.cards) {
                cards.push_back(
                    {{"stuck", std::ranges::binary_search(held, card.index)}, {"card", Describe(card)}});
            }
            total += static_cast<int>(set.cards.size());
            described.push_back({{"index", sets},
                                 {"name", set.name},
                                 {"catalog_asset_key", set.picture},
                                 {"matrix", ""},
                                 {"achievement", Achievement(call, album, "set", sets, IsWhole(set, held))},
                                 {"cards", cards}});
            ++sets;
        }
        const int index = static_cast<int>(chapters.size());
        chapters.push_back(
            {{"index", index},
             {"name", chapter.name},
             {"achievement", Achievement(call, album, "chapter", index, IsWhole(chapter, held))},
             {"sets", described}});
    }
    for (const PackPlan& pack : Content::Of(call).albums.packs) {
        packs.push_back(Describe(pack, static_cast<int>(packs.size())));
    }
    return {{"id", album.id},
            {"name", album.plan->name},
            {"warm_up", album.plan->isWarmUp},
            {"shadow_mode", false},
            {"progress", {{"stuck", held.size()}, {"total", total}}},
            {"scheduling", Scheduling(call, album)},
            {"catalog_assets", Json::array()},
            {"achievement", Achievement(call, album, "album", -1, IsWhole(album, held))},
            {"packs", packs},
            {"chapters", chapters}};
}

Json Describe(const Call& call, const std::vector<Album>& albums) {
    Json described = Json::array();
    for (const Album& album : albums) described.push_back(Describe(call, album));
    return {{"albums", described}};
}

Answer List(const Call& call) { return Describe(call, RunningAlbums(call)); }

Answer ListFinished(const Call& call) { return Describe(call, AlbumsOf(call, SeasonNow(call) - 1)); }

Answer Show(const Call& call) {
    const int id = std::atoi(call.path[7].c_str());
    const int season = id / 10, now = SeasonNow(call);
    if (season != now && season != now - 1) return Answer::Error(404, "There is no such album");
    for (const Album& album : AlbumsOf(call, season)) {
        if (album.id == id) return Json{{"album", Describe(call, album)}};
    }
    return Answer::Error(404, "There is no such album");
}

// --- Packs

const PackPlan* FindPack(const Call& call, const std::string& id) {
    const std::vector<PackPlan>& packs = Content::Of(call).albums.packs;
    const auto found =
        std::ranges::find_if(packs, [&](const PackPlan& pack) { return std::to_string(pack.id) == id; });
    return found != packs.end() ? &*found : nullptr;
}

// Cards come from any album that runs.
std::vector<std::pair<const Album*, const Card*>> CardsOfRarity(const std::vector<Album>& albums,
                                                                int rarity) {
    std::vector<std::pair<const Album*, const Card*>> found;
    for (const Album& album : albums) {
        for (const Chapter& chapter : album.plan->chapters) {
            for (const Set& set : chapter.sets) {
                for (const Card& card : set.cards) {
                    if (card.rarity == rarity) found.emplace_back(&album, &card);
                }
            }
        }
    }
    return found;
}

Answer ShowPack(const Call& call) {
    const PackPlan* const pack = FindPack(call, call.path[5]);
    if (!pack) return Answer::Error(404, "There is no such pack");
    const std::vector<Album> albums = RunningAlbums(call);
    Json slots = Json::array();
    for (const PackPlan::Chances& chances : pack->cards) {
        Json odds = Json::array(), cards = Json::array();
        for (const auto& [rarity, chance] : chances.byRarity) {
            odds.push_back({{"rarity", rarity}, {"odd", chance / 100}});
            for (const auto& [album, card] : CardsOfRarity(albums, rarity)) cards.push_back(Describe(*card));
        }
        slots.push_back({{"odds", odds}, {"available_cards", cards}, {"restricted_cards", Json::array()}});
    }
    Json described = Describe(*pack, pack->id - 1);
    described["slots"] = slots;
    described["album_status"] = "STATUS_TYPE_RUNNING";
    return Json{
        {"pack", described},
        {"guaranteed", {{"cards", Json::array()}, {"rarities", {{{"amount", 1}, {"rarity", pack->sure}}}}}}};
}

int DrawRarity(const PackPlan::Chances& chances, Lot& lot) {
    double rest = lot.Draw(100);
    int drawn = 1;
    for (const auto& [rarity, chance] : chances.byRarity) {
        drawn = rarity;
        rest -= chance;
        if (rest < 0) break;
    }
    return drawn;
}

// Nothing sells packs, so that only developers open them.
Answer OpenPack(const Call& call) {
    if (!call.settings.isForDevelopers) return Answer::Error(403, "Packs are given, not taken");
    const PackPlan* const pack = FindPack(call, call.path[7]);
    if (!pack) return Answer::Error(404, "There is no such pack");
    const std::vector<Album> albums = RunningAlbums(call);
    Lot lot(call, "pack " + std::to_string(Engine::Clock::Current().UtcNow().sinceYearOne.count()));
    std::vector<int> rarities;
    for (const PackPlan::Chances& chances : pack->cards) rarities.push_back(DrawRarity(chances, lot));
    if (std::ranges::max(rarities) < pack->sure) rarities.back() = pack->sure;

    Json drawn = Json::array();
    for (const int rarity : rarities) {
        const auto cards = CardsOfRarity(albums, rarity);
        if (cards.empty()) continue;
        const auto& [album, card] = cards[lot.Draw(static_cast<int>(cards.size()))];
        call.database.Run("INSERT OR IGNORE INTO cards VALUES (?, ?, ?, ?)",
                          {call.player.tenant, call.player.id, album->id, card->index});
        Json described = Describe(*card);
        described["album"] = album->id;
        drawn.push_back(std::move(described));
    }
    for (const Album& album : albums) {
        ForEachPart(album, CardsOf(call, album), [&](const char* part, int index, bool isWhole) {
            if (isWhole) Owe(call, NumberOf(album, part, index), album.plan->PrizeFor(part));
        });
    }
    return Json{{"cards", drawn}};
}

}  // namespace

// Albums of the parks' attractions, and the packs that their cards come in.
Service LiveAlbums() {
    return {.names = {"live"},
            .tables =
                {"cards (tenant TEXT, player TEXT, album INTEGER, card INTEGER, PRIMARY KEY (tenant, player, "
                 "album, card)) WITHOUT ROWID"},
            .operations = {{"GET /api/v1/games/*/players/*/albums", Tokened<List>},
                           {"GET /api/v1/games/*/players/*/albums/finished", Tokened<ListFinished>},
                           {"GET /api/v1/games/*/players/*/albums/*/details", Tokened<Show>},
                           {"GET /api/v1/games/*/packs/*", Tokened<ShowPack>},
                           {"POST /api/v1/games/*/players/*/packs/*/open", Tokened<OpenPack>}}};
}

}  // namespace Backend
