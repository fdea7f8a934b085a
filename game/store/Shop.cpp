/*
 * Gives the game one way to the platform's store: looking up products, loading what is sold,
 * buying, and claiming what was paid. Each path begins with Store, which is null without a
 * platform or a store in it. Lookups then find nothing, and the tasks end with NotInitialized
 * instead of throwing. Lookups also stay empty until the store has content, which
 * RefreshStoreContent asks for.
 */
#include "game/store/Shop.h"

#include "game/state/StoredRecord.h"
#include "game/utils/RuntimePersistence.h"
#include "platform/store/StoreError.h"

namespace Game {

using namespace Vuderaz::Platform::Store;
using Engine::Result;
using Engine::Task;

template struct StoredText<std::vector<Shop::Arrival>>;

namespace {

// Also if the player goes meanwhile, and the shop with them.
struct WaitingForPurchase {
    using Persistence = Rivoze::Persistence::RuntimePersistence;
    WaitingForPurchase() { Persistence::SetBool(Persistence::WaitingForPurchase, true); }
    ~WaitingForPurchase() { Persistence::SetBool(Persistence::WaitingForPurchase, false); }
    // The end of a copy would clear the flag while the purchase still runs.
    WaitingForPurchase(const WaitingForPurchase&) = delete;
};

}  // namespace

Vuderaz::Platform::Store::Store* Shop::Store() const {
    return platform ? platform->Find<Vuderaz::Platform::Store::Store>() : nullptr;
}

const StoreContent* Shop::GetContent() const {
    const auto* const store = Store();
    return store ? store->GetStoreContent() : nullptr;
}

const Shop::Product* Shop::Find(const std::string& productId) const {
    const StoreContent* const content = GetContent();
    return content ? content->Find(productId) : nullptr;
}

std::optional<Shop::Product> Shop::FindOffered(const std::string& productId,
                                               const std::string& offerId) const {
    const Product* const known = Find(productId);
    if (!known) return std::nullopt;
    // The changes go into a copy, so the store's own product stays as it was. An empty offer id
    // clears the offer in the copy and leaves its source alone.
    Product offered = *known;
    offered.offerId = offerId;
    if (!offerId.empty()) offered.source = Product::liveOffers;
    return offered;
}

Task<Result<>> Shop::RefreshStoreContent() {
    auto* const store = Store();
    if (!store) co_return Failure(Errors::NotInitialized);
    // A store that never opened has to be initialized; one that has is only asked for its content
    // again.
    const Task<Result<>> refreshing =
        store->IsInitialized() ? store->RequestStoreContent() : store->Initialize();
    const Result<> refreshed = co_await refreshing;
    // Raised on success alone: after a failure there is nothing new for listeners to read.
    if (refreshed) contentChanged();
    co_return refreshed;
}

Task<Result<Shop::Content>> Shop::Buy(Product product, std::string origin,
                                      Vuderaz::Platform::TextMap metadata, bool countsAtOnce) {
    auto* const store = Store();
    if (!store) co_return Failure(Errors::NotInitialized);
    // The id has to be read here, since the product itself may be moved away below.
    PurchaseParams wish{product.id, AnalyticsPlacement::Other(std::move(origin)), std::move(metadata),
                        countsAtOnce};
    // Lives as long as this coroutine, so the flag is cleared after an answer, after an exception,
    // and when the coroutine is destroyed while waiting.
    const WaitingForPurchase underWay;
    const Task<Result<Content>> buying =
        product.IsOffer() ? store->Buy(std::move(product), std::move(wish)) : store->Buy(std::move(wish));
    co_return co_await buying;
}

Task<Result<std::vector<Shop::Order>>> Shop::SolvePendingOrders() {
    auto* const store = Store();
    if (!store) co_return Failure(Errors::NotInitialized);
    co_return co_await store->ClaimPendingOrders();
}

std::string Shop::GetPriceFromSKU(const std::string& sku) const {
    const StoreContent* const content = GetContent();
    if (!content) return "";
    // The first product with this SKU counts, so others that share it are not looked at.
    for (const Product& product : content->products) {
        if (product.price.sku == sku) return product.ShownPrice();
    }
    return "";
}

}  // namespace Game
