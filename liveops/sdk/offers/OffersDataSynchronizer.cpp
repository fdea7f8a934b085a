/*
 * Keeps the supply of products on disk, one small file for each product id. Save() writes a record
 * as JSON in Base64, and LoadSupply() takes only the supply from it; both get the path from
 * FileOf(), so an id refused there is neither written nor read.
 */
#include "liveops/sdk/offers/OffersDataSynchronizer.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/core/Crypto.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Files.h"

namespace VUV::Liveops::Offers {
namespace {

struct SupplyRecord {
    // The counts are kept as text, so LoadSupply() has to pass the supply through ReadCount().
    std::string sku, initialSupply, supply;

    static auto Fields() {
        return Engine::Members<&SupplyRecord::sku, Engine::As("initial_supply", &SupplyRecord::initialSupply),
                               &SupplyRecord::supply>();
    }
};

constexpr const char* folder = "offers/product_data";

// The id comes from outside, and must not lead anywhere else.
std::optional<std::string> FileOf(const std::string& productId) {
    // The length is given because the zero byte belongs to the set; without it the view would end
    // before that byte.
    constexpr std::string_view parting("/\\\0", 3);
    // "pack1" becomes "offers/product_data/pack1.txt", while "../pack1" gives nothing.
    const bool isName = !productId.empty() && productId.find_first_of(parting) == productId.npos &&
                        productId.find("..") == productId.npos;
    return isName ? std::optional(std::string(folder) + '/' + productId + ".txt") : std::nullopt;
}

std::optional<int> ReadCount(const std::string& text) {
    int count = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), count);
    // The whole text must be a number that fits: "12" gives 12, but "12x", "-1" and an empty text
    // give nothing.
    const bool isCount = read.ec == std::errc() && read.ptr == text.data() + text.size() && count >= 0;
    return isCount ? std::optional(count) : std::nullopt;
}

}  // namespace

void OffersDataSynchronizer::Save(const Product& product) const {
    const std::optional<std::string> file = FileOf(product.id);
    if (!file) return logger.LogWarning("[LiveOpsDezoSDK] No product has this id: {id}", product.id);
    const SupplyRecord record{product.price ? product.price->sku : "undefined",
                              std::to_string(product.initialSupply), std::to_string(product.supply)};
    const std::string text = Engine::ToBase64(Engine::WriteJson(Engine::DataWriter().Write(record)));
    // Most of them stand there since the last visit.
    if (Engine::Files::Current().Read(*file) == text) return;
    const Engine::Result<> written = Engine::Files::Current().Write(*file, text);
    if (!written) {
        logger.LogWarning("[LiveOpsDezoSDK] Failed writing offer to cache: {problem}",
                          Engine::Describe(written.error()));
    }
}

void OffersDataSynchronizer::ForgetAll() {
    // With an error code remove_all doesn't throw when the system refuses, and a folder that isn't
    // there is no error.
    std::error_code ignored;
    std::filesystem::remove_all(Engine::Files::Current().PathOf(folder), ignored);
}

// An empty result means that no usable count is kept, which differs from a kept supply of 0.
std::optional<int> OffersDataSynchronizer::LoadSupply(const std::string& productId) const {
    const std::optional<std::string> file = FileOf(productId);
    const auto kept = file ? Engine::Files::Current().Read(*file) : std::nullopt;
    if (!kept) return {};
    try {
        const auto text = Engine::FromBase64(*kept);
        return ReadCount(Engine::ReadAs<SupplyRecord>(Engine::ParseJson(text.value_or(""))).supply);
    } catch (const Engine::DataError& error) {
        logger.LogWarning("[LiveOpsDezoSDK] Failed decoding cached offer {id}: {problem}", productId,
                          error.what());
        return {};
    }
}

}  // namespace VUV::Liveops::Offers
