#include "game/offers/OfferRule.h"

#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/core/Text.h"
#include "game/offers/OfferRecords.h"
#include "game/server/GameInitializer.h"
#include "game/state/GlobalManager.h"
#include "game/state/Stored.h"
#include "game/store/ProductList.h"
#include "game/store/Shop.h"
#include "game/utils/TimeUtil.h"

namespace Game {
namespace {

using Engine::DateTime;
using Rivoze::Source::Utils::TimeUtil;
using std::chrono::seconds;
using VUV::Liveops::Offers::Offer;

// What such an offer says of itself.
struct Metadata {
    std::string type;
    int tier = 0;
    // In seconds, and as Unix time. It may say neither.
    int duration = 0;
    std::int64_t endsAt = 0;

    static auto Fields() {
        return Engine::Members<&Metadata::type, &Metadata::tier, &Metadata::duration,
                               Engine::As("endsat", &Metadata::endsAt)>();
    }
};

// The names may be written in any letters.
std::optional<Metadata> MetadataOf(const Offer& offer) {
    try {
        const Engine::Json told = Engine::ParseJson(offer.rawMetadata);
        Engine::Json small;
        for (const auto& [name, value] : told.items()) small[Engine::ToLower(name)] = value;
        return Engine::ReadAs<Metadata>(small);
    } catch (const Engine::DataError&) {
        return std::nullopt;
    }
}

DateTime Now() { return Engine::Clock::Current().UtcNow(); }

// When an offer was first shown, as a timestamp, stands under its key. It is 0 until then.
Stored<int> ShownAt(const std::string& key) { return Stored<int>(key); }
// On which day of the year the player last opened one of a kind stands under the kind's name.
Stored<int> OpenedOn(const std::string& name) { return Stored<int>(name); }

DateTime EndOf(const Offer& offer, const Metadata& metadata, seconds usualDuration, const std::string& key) {
    if (metadata.endsAt != 0) {
        return GameInitializer::Instance().ByOwnClock(DateTime::FromUnix(seconds(metadata.endsAt)));
    }
    const DateTime end = LiveopsOffers::EndOf(offer);
    const seconds duration = metadata.duration != 0 ? seconds(metadata.duration) : usualDuration;
    if (duration == seconds(0)) return end;
    const int shownAt = ShownAt(key).Get();
    // The clock may have been ahead then.
    const DateTime begin = shownAt != 0 ? std::min(TimeUtil::TimestampToUtc(shownAt), Now()) : Now();
    return std::min(end, begin + duration);
}

// The shop knows them by their ids, as it does what it sells itself.
std::vector<StoreProduct> ProductsOf(const Offer& offer, StoreProduct::Type type, const std::string& key) {
    std::vector<StoreProduct> products;
    for (const auto& offered : offer.products) {
        auto sold = Shop::Instance().FindOffered(offered.id, offer.id);
        if (!sold || !sold->IsOnSale(Now()) || !IsOfUse(*sold)) return {};
        products.emplace_back(std::move(*sold), type, key);
    }
    return products;
}

int DayOfYear() {
    const auto date = Now().Date();
    return (std::chrono::sys_days(date) - std::chrono::sys_days(date.year() / 1 / 1)).count() + 1;
}

}  // namespace

const OfferRule& OfferRule::Named(const std::string& name) {
    using enum StoreProduct::Type;
    static const std::array rules{
        OfferRule{"starter-pack", "StarterPack", "offers/StarterPack", StarterPack, std::chrono::days(3)},
        OfferRule{"popcorn-sale", "PopcornSale", "offers/PopcornSale", PopcornSale},
    };
    const auto rule = std::ranges::find(rules, name, &OfferRule::name);
    if (rule == rules.end()) throw std::invalid_argument("There are no offers called " + name);
    return *rule;
}

std::optional<ShownOffer> OfferRule::GetFirstValidOffer() const {
    std::optional<ShownOffer> first;
    if (!GlobalManager::Instance().featureUnlockData.IsFeatureFlagEnabled(FeatureNames::Offers)) return first;
    const bool isSequence = type == StoreProduct::Type::StarterPack;
    int firstTier = 0;
    for (const auto& offer : LiveopsOffers::Instance().Current()) {
        const std::optional<Metadata> metadata = MetadataOf(*offer);
        if (!metadata || metadata->type != name || (first && firstTier <= metadata->tier)) continue;
        const std::string key = name + '_' + (isSequence ? std::to_string(metadata->tier) : offer->id);
        // With one of a sequence those that were to follow are over, too.
        const bool isBought = OfferRecords::Instance().HasBought(isSequence ? name : key);
        const DateTime end = EndOf(*offer, *metadata, duration, key);
        if (isBought || end <= Now()) continue;
        std::vector<StoreProduct> products = ProductsOf(*offer, type, key);
        if (products.empty()) continue;
        first = {key, end, std::move(products)};
        firstTier = metadata->tier;
    }
    return first;
}

bool OfferRule::CanForceDisplay() const {
    const std::optional<ShownOffer> offer = GetFirstValidOffer();
    return offer && ShownAt(offer->key).Get() == 0;
}

void OfferRule::MarkOfferSeen() const {
    const std::optional<ShownOffer> offer = GetFirstValidOffer();
    if (offer && ShownAt(offer->key).Get() == 0) ShownAt(offer->key).Set(TimeUtil::GetCurrentTimestamp());
}

bool OfferRule::WasOpenedToday() const { return OpenedOn(name).Get() == DayOfYear(); }

void OfferRule::MarkOpenedToday() const { OpenedOn(name).Set(DayOfYear()); }

}  // namespace Game
