#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "backend/Service.h"
#include "backend/live/Albums.h"
#include "backend/live/Plans.h"
#include "rules/StoreBonus.h"
#include "rules/Tables.h"
#include "rules/events/LiveEvents.h"

// What the services for live offers share.
namespace Backend::Live {

// What ships with the game, read once. Throws Engine::DataError for what nobody could play or sell.
struct Content {
    Content();
    static const Content& In(const std::vector<std::filesystem::path>& folders);
    static const Content& Of(const Call& call) { return In(call.settings.content); }

    Rules::StoreBonus bonus;
    Rules::LiveEvents events;
    // As games hear it.
    Engine::Json store;
    Catalogue catalogue;
    std::vector<OfferPlan> offers;
    std::vector<WheelPlan> wheels;
    std::vector<BlastPlan> blasts;
    AlbumTable albums;
};

// How far the player is; a new one at the first level.
int MatchLevelOf(const Call& call);
// A pack's tickets and coins are worth more to those who have got further, in levels or leagues.
std::int64_t AmountFor(const Call& call, const std::string& award, std::int64_t amount);
// {"id": "AWARD_COINS", "quantity": 5000, "category": "award"}
Engine::Json Reward(const Call& call, const Prize& prize);

// Owes the player a prize. The number tells what it is for, so that it is owed once.
void Owe(const Call& call, const std::string& number, const Prize& prize);
bool IsClaimed(const Call& call, const std::string& number);
// Whether the player has paid for this product under that number.
bool HasPaid(const Call& call, const std::string& product, const std::string& number);

// Draws the same for a player each time it is asked about the same thing.
class Lot {
public:
    Lot(const Call& call, const std::string& about) : Lot(call, about, call.settings.lotsKey) {}
    Lot(const Call& call, const std::string& about, const std::string& key);
    // Below this number.
    int Draw(int count);

private:
    std::string seed;
    int drawn = 0;
};

// Live offers are asked with a token besides; who asks is known without.
template <Answer (*answer)(const Call&)>
Answer Tokened(const Call& call) {
    return call.Header("authorization").empty() ? Answer::Error(401, "A token is missing") : answer(call);
}

}  // namespace Backend::Live
