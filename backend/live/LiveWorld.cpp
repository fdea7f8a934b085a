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

using Engine::Json;

namespace {

auto NamingFaultsBy(const std::string& table, const auto& read) {
    const std::string file = "tables/" + table;
    try {
        return read(file);
    } catch (const Engine::DataError& error) {
        throw error.Within(file);
    } catch (const Json::exception& error) {
        throw Engine::DataError(error.what(), file);
    }
}

// A prize begins with its award and how many there are, wherever it stands.
void ExpectKnown(const Json& json, const Catalogue& shop) {
    const auto expectSold = [](const Json& name, const CatalogueProduct* product) {
        if (!product) throw Engine::DataError("the shop has no " + name.dump());
    };
    if (!json.is_structured()) return;
    if (json.is_array() && json.size() > 1 && json[0].is_string() && json[1].is_number())
        ExpectAward(json[0]);
    if (json.contains("sku")) expectSold(json["sku"], shop.FindPaid(json["sku"], ""));
    if (json.contains("products")) {
        for (const Json& id : json["products"]) expectSold(id, shop.Find(id));
    }
    for (const Json& part : json) ExpectKnown(part, shop);
}

}  // namespace

const Content& Content::In(const std::vector<std::filesystem::path>& folders) {
    static std::map<std::vector<std::filesystem::path>, std::unique_ptr<Content>> all;
    std::unique_ptr<Content>& content = all[folders];
    if (!content) {
        const Engine::Content files(folders);
        content = std::make_unique<Content>();
    }
    return *content;
}

Json Content::ReadStore() { return NamingFaultsBy("catalogue", Rules::ReadContent); }

Catalogue Content::ReadCatalogue() const {
    return NamingFaultsBy("catalogue", [this](const std::string&) { return Catalogue(store); });
}

Json Content::Read(const std::string& table) const {
    return NamingFaultsBy(table, [this](const std::string& file) {
        Json json = Rules::ReadContent(file);
        ExpectKnown(json, catalogue);
        return json;
    });
}

int MatchLevelOf(const Call& call) {
    const std::vector<Row> rows = call.database.Run(
        "SELECT matchLevel FROM players WHERE tenant = ? AND id = ?", {call.player.tenant, call.player.id});
    return rows.empty() ? 1 : static_cast<int>(rows[0].Number(0));
}

namespace {

// By how much the player's league raises it.
float LeagueBonusOf(const Call& call) {
    const auto* leagues = Content::Of(call).events.Find<Rules::LeagueInfo>("league");
    const std::vector<Row> rows =
        call.database.Run("SELECT division FROM leagues WHERE tenant = ? AND player = ? AND number >= 0",
                          {call.player.tenant, call.player.id});
    if (!leagues || rows.empty()) return 0;
    return leagues->Find(static_cast<int>(rows[0].Number(0))).purchasesBonusMultiplier;
}

}  // namespace

std::int64_t AmountFor(const Call& call, const std::string& award, std::int64_t amount) {
    protos::AwardType type{};
    if (!protos::AwardType_Parse(award, &type)) return amount;
    return Content::Of(call).bonus.AmountAt(MatchLevelOf(call), type, amount, LeagueBonusOf(call));
}

Json Reward(const Call& call, const Json& prize) {
    const std::string award = prize.at(0);
    return {{"id", award}, {"quantity", AmountFor(call, award, prize.at(1))}, {"category", "award"}};
}

void Owe(const Call& call, const std::string& number, const Json& prize) {
    const Json content{{"currencies", {{prize.at(0).get<std::string>(), prize.at(1)}}},
                       {"items", Json::array()}};
    OrderBook(call.database).Note(call.player, {.id = number, .content = content.dump()});
}

bool IsClaimed(const Call& call, const std::string& number) {
    const auto order = OrderBook(call.database).Find(call.player, number);
    return order && order->isClaimed;
}

bool HasPaid(const Call& call, const std::string& product, const std::string& number) {
    const auto order = OrderBook(call.database).Find(call.player, number);
    return order && order->isForMoney && order->product == product;
}

Lot::Lot(const Call& call, const std::string& about, const std::string& key)
    : seed(key + call.player.tenant + ' ' + call.player.id + ' ' + about) {}

int Lot::Draw(int count) {
    const std::string bytes = Engine::Sha256(seed + ' ' + std::to_string(drawn++));
    std::uint32_t number = 0;
    for (std::size_t i = 0; i < 4; ++i) number = number << 8 | static_cast<unsigned char>(bytes[i]);
    return static_cast<int>(number % static_cast<std::uint32_t>(std::max(count, 1)));
}

}  // namespace Backend::Live
