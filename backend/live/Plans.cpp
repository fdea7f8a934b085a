#include "backend/live/Plans.h"

#include <nlohmann/json.hpp>

#include "rules/Tables.h"

namespace Backend::Live {

using Engine::DataReader;
using Engine::Json;

namespace {

void ExpectSold(const std::string& name, const CatalogueProduct* product) {
    if (!product) throw Engine::DataError("the shop has no \"" + name + '"');
}

// The game finds what brings more spins or picks by its SKU, and its orders by the product's name.
void ExpectSoldAsItself(const std::string& sku, const Catalogue& shop) {
    const CatalogueProduct* const product = shop.Find(sku);
    ExpectSold(sku, product && product->sku == sku ? product : nullptr);
}

}  // namespace

void ReadFrom(const Json& json, Prize& prize) {
    DataReader::Expect(json.is_array() && json.size() > 1, R"(a prize belongs here: ["AWARD_COINS", 2000])");
    DataReader().Read(json[0], prize.award);
    DataReader().Read(json[1], prize.amount);
    ExpectAward(prize.award);
}

void ReadFrom(const Json& json, WheelPlan::Field& field) {
    ReadFrom(json, static_cast<Prize&>(field));
    DataReader::Expect(json.size() > 2, "its chance is left out");
    DataReader().Read(json[2], field.chance);
}

void OfferPlan::Check(const Catalogue& shop) const {
    for (const std::string& product : products) ExpectSold(product, shop.Find(product));
}

void WheelPlan::Check(const Catalogue& shop) const {
    if (!premium.empty()) DataReader::Within("sku", [&] { ExpectSoldAsItself(sku, shop); });
}

void BlastPlan::Check(const Catalogue& shop) const {
    Rules::ExpectAtLeast(0, days, "days");
    Rules::ExpectAtLeast(1, static_cast<int>(boards.size()), "boards: their number");
    for (const Board& board : boards) ExpectSoldAsItself(board.more.sku, shop);
}

}  // namespace Backend::Live
