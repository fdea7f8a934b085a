/*
 * Loads the tables behind the live events, and answers what these need to know of a player: match
 * level, raised amounts, orders and draws. Content::In loads once for each list of folders and
 * hands out the same content from then on. The other functions take a Call and ask its database
 * each time, so they keep nothing themselves. Reward raises a prize's amount through AmountFor,
 * while Owe notes it as an order just as it was planned.
 */
#include "backend/live/LiveWorld.h"

#include <algorithm>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>

#include "backend/store/OrderBook.h"
#include "engine/core/Crypto.h"
#include "engine/storage/Content.h"
#include "protocol/reward.pb.h"
#include "rules/events/EventInfo.h"
#include "rules/events/LeagueInfo.h"

namespace Backend::Live {

using Engine::DataReader;
using Engine::Json;

namespace {

// Hands the table's path to read, and adds it to any DataError that comes out, so that a fault
// tells which table it is in.
auto NamingFaultsBy(const std::string& table, const auto& read) {
    const std::string file = "tables/" + table;
    try {
        return read(file);
    } catch (const Engine::DataError& error) {
        throw error.Within(file);
    }
}

template <class Plan>
std::vector<Plan> ReadPlans(const std::string& table, const Catalogue& shop) {
    return NamingFaultsBy(table, [&](const std::string& file) {
        const Json json = Rules::ReadContent(file);
        std::vector<Plan> plans;
        // An empty table lists nothing, however it is written.
        if (!json.empty()) DataReader::ForWhole().Read(json, plans);
        // Checked once all are read, each against the shop's products. The index tells which plan
        // has the fault: the third is [2].
        for (std::size_t i = 0; i < plans.size(); ++i)
            DataReader::Within('[' + std::to_string(i) + ']', [&] { plans[i].Check(shop); });
        return plans;
    });
}

}  // namespace

const Content& Content::In(const std::vector<std::filesystem::path>& folders) {
    static std::map<std::vector<std::filesystem::path>, std::unique_ptr<Content>> all;
    // The entry is there before its content. If loading throws, it stays empty, and the next call
    // tries again.
    std::unique_ptr<Content>& content = all[folders];
    if (!content) {
        // Must be made before the content and live until that is loaded, as the constructor isn't
        // told the folders.
        const Engine::Content files(folders);
        content = std::make_unique<Content>();
    }
    return *content;
}

// The catalogue is made from the store, and the plans are checked against the catalogue. Members
// are initialized in the order in which the class declares them, so that order has to stay this
// one.
Content::Content()
    : bonus(Rules::LoadTable<Rules::StoreBonus>("StoreBonus")),
      store(NamingFaultsBy("catalogue", Rules::ReadContent)),
      catalogue(NamingFaultsBy("catalogue", [this](const std::string&) { return Catalogue(store); })),
      offers(ReadPlans<OfferPlan>("offers", catalogue)),
      wheels(ReadPlans<WheelPlan>("wheels", catalogue)),
      blasts(ReadPlans<BlastPlan>("blasts", catalogue)),
      albums(AlbumTable::Load()) {}

int MatchLevelOf(const Call& call) {
    const std::vector<Row> rows = call.database.Run(
        "SELECT matchLevel FROM players WHERE tenant = ? AND id = ?", {call.player.tenant, call.player.id});
    // Whoever has no row yet counts as level 1.
    return rows.empty() ? 1 : static_cast<int>(rows[0].Number(0));
}

namespace {

// By how much the player's league raises it.
float LeagueBonusOf(const Call& call) {
    const auto* leagues = Content::Of(call).events.Find<Rules::LeagueInfo>("league");
    const std::vector<Row> rows =
        call.database.Run("SELECT division FROM leagues WHERE tenant = ? AND player = ? AND number >= 0",
                          {call.player.tenant, call.player.id});
    // No bonus without a league table, or for a player who is in no league.
    if (!leagues || rows.empty()) return 0;
    return leagues->Find(static_cast<int>(rows[0].Number(0))).purchasesBonusMultiplier;
}

}  // namespace

std::int64_t AmountFor(const Call& call, const std::string& award, std::int64_t amount) {
    protos::AwardType type{};
    // Only names of the AwardType enum can be raised. Others, such as those of items, keep their
    // amount.
    if (!protos::AwardType_Parse(award, &type)) return amount;
    return Content::Of(call).bonus.AmountAt(MatchLevelOf(call), type, amount, LeagueBonusOf(call));
}

Json Reward(const Call& call, const Prize& prize) {
    return {
        {"id", prize.award}, {"quantity", AmountFor(call, prize.award, prize.amount)}, {"category", "award"}};
}

void Owe(const Call& call, const std::string& number, const Prize& prize) {
    // The same form as a product's content in the catalogue, with currencies and items, though the
    // items stay empty.
    const Json content{{"currencies", {{prize.award, prize.amount}}}, {"items", Json::array()}};
    OrderBook(call.database).Note(call.player, {.id = number, .content = content.dump()});
}

bool IsClaimed(const Call& call, const std::string& number) {
    // An order that was never noted counts as not claimed.
    const auto order = OrderBook(call.database).Find(call.player, number);
    return order && order->isClaimed;
}

bool HasPaid(const Call& call, const std::string& product, const std::string& number) {
    const auto order = OrderBook(call.database).Find(call.player, number);
    // The number alone proves nothing: the order must have been for money, and for this very
    // product.
    return order && order->isForMoney && order->product == product;
}

// The same key, player and subject give the same draws in the same order, so a result can be
// worked out again instead of being stored.
Lot::Lot(const Call& call, const std::string& about, const std::string& key)
    : seed(key + call.player.tenant + ' ' + call.player.id + ' ' + about) {}

int Lot::Draw(int count) {
    // The counter goes into the hash, so each draw of a lot gets a new one. Drawing in another
    // order changes what each draw means.
    const std::string bytes = Engine::Sha256(seed + ' ' + std::to_string(drawn++));
    std::uint32_t number = 0;
    // Puts the first four bytes together, highest first: 0, 0, 1, 2 make 258. Without the cast, a
    // byte above 127 could count as negative and spoil the higher bits.
    for (std::size_t i = 0; i < 4; ++i) number = number << 8 | static_cast<unsigned char>(bytes[i]);
    // From 0 to count - 1: 258 with a count of 10 gives 8. A count below 1 is taken as 1 and gives
    // 0, instead of a division by zero.
    return static_cast<int>(number % static_cast<std::uint32_t>(std::max(count, 1)));
}

}  // namespace Backend::Live
