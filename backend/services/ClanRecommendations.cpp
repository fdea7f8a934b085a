#include <algorithm>

#include "backend/Service.h"
#include "engine/core/Uuid.h"

namespace Backend {
namespace {

using Engine::Json;

constexpr int mostAtOnce = 50;

struct Wish {
    int clanMaxPlayers = 0, size = 0;
    std::string region;

    static auto Fields() { return Engine::Members<&Wish::clanMaxPlayers, &Wish::size, &Wish::region>(); }
};

Json Optional(const std::string& text) { return {{"Valid", !text.empty()}, {"String", text}}; }

// Clans with room for one more; those with the most members first, as they are the liveliest. However many
// there are, only some are looked at: their identifiers are random, so that those next to any are as good as
// all.
Answer Recommend(const Call& call, const Wish& wish) {
    Json clans = Json::array();
    for (const Row& row : call.database.Run(
             "SELECT id, name, metadata, automatic, region, description, 1 + "
             "(SELECT count(*) FROM clan_members WHERE tenant = some.tenant AND clan = some.id "
             "AND state = 'approved') AS size FROM "
             "(SELECT * FROM (SELECT * FROM clans WHERE tenant = ?1 AND id >= ?2 ORDER BY id LIMIT 100) "
             "UNION "
             "ALL SELECT * FROM (SELECT * FROM clans WHERE tenant = ?1 AND id < ?2 ORDER BY id DESC LIMIT "
             "100)) AS some WHERE open AND size < ?3 AND ?4 IN ('', region) ORDER BY size DESC, id LIMIT ?5",
             {call.path[2], Engine::NewUuid(), wish.clanMaxPlayers, wish.region,
              std::clamp(wish.size, 0, mostAtOnce)})) {
        clans.push_back({{"publicID", row[0]},
                         {"name", row[1]},
                         {"metadata", Engine::ParseJson(row[2])},
                         {"membershipCount", row.Number(6)},
                         {"allowApplication", true},
                         {"autoJoin", row.Number(3) != 0},
                         {"region", Optional(row[4])},
                         {"description", Optional(row[5])}});
    }
    return Json{{"clans", clans}};
}

}  // namespace

// Proposes clans to players who look for one. It isn't told who asks.
Service ClanRecommendations() {
    return {.names = {"clan-recommendation"},
            .operations = {{"POST /clans/games/*/recommend", Recommend, Asks::Anybody}}};
}

}  // namespace Backend
