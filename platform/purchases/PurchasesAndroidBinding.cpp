/*
 * Turns what is wanted from the phone's payment into static calls over the native bridge, and its
 * messages back into results. A request that expects an answer opens its `Waiting` and then makes
 * the call; the answer arrives later as a named message with a text, and `Hear` picks the wait to
 * end by that name. A purchase that fits no open wait goes out as an event instead. One purchase
 * comes as parts joined by ';', a list of SKUs is joined by '|', and restored purchases come as
 * JSON.
 */
#include "platform/purchases/PurchasesAndroidBinding.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <ranges>

#include "engine/core/Text.h"
#include "platform/core/JsonText.h"

namespace Vuderaz::Platform::Purchases {
namespace {

using Engine::Task;
using Argument = IAndroidNativeBridge::Argument;

struct RestoredPurchase {
    std::string sku, orderId;
    std::int64_t expirationDate = 0;

    static auto Fields() {
        using Own = RestoredPurchase;
        return Engine::Members<Engine::As("Sku", &Own::sku), Engine::As("OrderId", &Own::orderId),
                               Engine::As("ExpirationDate", &Own::expirationDate)>();
    }
};

struct Restoration {
    bool success = false;
    std::vector<RestoredPurchase> restoredPurchases;

    static auto Fields() {
        return Engine::Members<Engine::As("Success", &Restoration::success),
                               Engine::As("RestoredPurchases", &Restoration::restoredPurchases)>();
    }
};

// In milliseconds since 1970; 0 is never.
Purchase MakePurchase(std::string sku, std::string orderId, std::int64_t expiration) {
    Purchase purchase{std::move(sku), std::move(orderId)};
    // Zero and negative numbers leave the date unset, so "tickets_2;5e0c7d1a;0" becomes a purchase
    // without an expiration.
    if (expiration > 0)
        purchase.expirationDate = Engine::DateTime::FromUnix(std::chrono::milliseconds(expiration));
    return purchase;
}

// Takes the SKU, the order and the expiration from the first three parts and ignores further ones.
// Gives nothing if there are fewer than three, or if the third doesn't begin with a number or
// holds one too big for 64 bits.
std::optional<Purchase> ReadPurchase(const std::string& text) {
    const std::vector<std::string> parts = PartsOf(text, ';');
    std::int64_t expiration = 0;
    if (parts.size() < 3) return std::nullopt;
    const std::string& number = parts[2];
    const auto read = std::from_chars(number.data(), number.data() + number.size(), expiration);
    if (read.ec != std::errc()) return std::nullopt;
    return MakePurchase(parts[0], parts[1], expiration);
}

// Upper and lower case count as the same, so "user_canceled" gives `UserCanceled`. A name that
// isn't in the table, the empty one included, gives `PaymentFailed`.
PurchaseErrorType ErrorNamed(const std::string& result) {
    using enum PurchaseErrorType;
    constexpr std::array<std::pair<std::string_view, PurchaseErrorType>, 4> known{
        {{"RECEIPT_FAILED_TO_VALIDATE", ReceiptValidationFailed},
         {"RECEIPT_INVALID", InvalidReceipt},
         {"USER_CANCELED", UserCanceled},
         {"PURCHASE_PENDING", PurchasePending}}};
    const auto found = std::ranges::find_if(
        known, [&](const auto& one) { return Engine::ToLower(one.first) == Engine::ToLower(result); });
    return found == known.end() ? PaymentFailed : found->second;
}

Exception Failure(PurchaseErrorType type, const std::string& reason) {
    return Engine::MakeError<PurchaseError>(type, reason);
}

}  // namespace

// Empty parts between two separators are kept, so that the later ones stay in their places:
// "tickets_2;;0" gives "tickets_2", "" and "0".
std::vector<std::string> PartsOf(std::string_view text, char between) {
    std::vector<std::string> parts;
    for (const auto part : text | std::views::split(between)) parts.emplace_back(part.begin(), part.end());
    return parts;
}

PurchasesAndroidBinding::PurchasesAndroidBinding(IAndroidNativeBridge& native, PlatformLogger logger)
    : native(native),
      logger(std::move(logger)) {
    // All answers come through this one subscription. It is made before any method can place a
    // call, so no answer can come too early for it.
    native.message.Subscribe(Engine::Handle(*this), [this](const std::string& message,
                                                           const std::string& text) { Hear(message, text); });
}

Task<Result<>> PurchasesAndroidBinding::Initialize(const std::vector<ProductConfiguration>& products,
                                                   const std::vector<std::string>& enabledServices,
                                                   const std::string& deviceId) {
    std::vector<std::string> all, consumable;
    // A consumable product is in both lists: `all` names each product, and `consumable` picks some
    // of them out.
    for (const ProductConfiguration& product : products) {
        all.push_back(product.sku);
        if (product.productType == ProductType::ConsumableInAppPurchase) consumable.push_back(product.sku);
    }
    // The wait has to be open before the call goes out. `End` drops a result that nobody waits
    // for, so an answer given during the call itself would be lost. The other requests keep the
    // same order.
    const Task<Result<>> starting = start.Begin();
    native.CallStatic("init", {all, consumable, enabledServices, false, deviceId});
    return starting;
}

void PurchasesAndroidBinding::SetPlayerId(const std::string& playerId) {
    // An id that is empty or made of spaces and tabs isn't sent, so it can't replace one that was
    // sent before.
    if (playerId.find_first_not_of(" \t") != playerId.npos)
        native.CallStatic("setCustomPlayerId", {playerId});
}

void PurchasesAndroidBinding::SetPayload(const TextMap& payload) {
    TextMap told;
    for (const auto& [key, value] : payload) {
        // Pairs with an empty key or an empty value are left out. The map is sent even if nothing
        // remains in it.
        if (!key.empty() && !value.empty()) told.Set(key, value);
    }
    native.CallStatic("setCustomPayload", {told});
}

// Both ways of buying end up here. The caller must keep to one purchase at a time: while one is
// open, `Begin` hands out the same answer again, but the SKU that it is matched with would be
// replaced.
Task<Result<Purchase>> PurchasesAndroidBinding::Buy(const char* method, const std::string& sku,
                                                    IAndroidNativeBridge::Arguments arguments) {
    const Task<Result<Purchase>> buying = purchase.Begin();
    // Set before the call, because `OnPurchaseSuccess` compares the paid SKU with it.
    currentPurchaseSku = sku;
    native.CallStatic(method, arguments);
    return buying;
}

Task<Result<Purchase>> PurchasesAndroidBinding::BuyProduct(const PurchaseParams& params) {
    return Buy("buyProduct", params.sku, {params.sku, params.purchaseLocation});
}

Task<Result<Purchase>> PurchasesAndroidBinding::BuySubscription(const PurchaseParams& params,
                                                                const std::string& idToReplace) {
    return Buy("buySubscription", params.sku, {params.sku, params.purchaseLocation, idToReplace});
}

Task<Result<std::vector<Purchase>>> PurchasesAndroidBinding::RestorePurchases() {
    // If a restoration is already open, this caller shares its answer.
    const auto restoring = restoration.Begin();
    native.CallStatic("restorePurchases", {});
    return restoring;
}

std::string PurchasesAndroidBinding::GetProductsList() { return native.CallStatic("getProductsList", {}); }

Task<Result<std::vector<std::string>>> PurchasesAndroidBinding::RequestProducts() {
    const auto updating = update.Begin();
    native.CallStatic("requestProducts", {});
    return updating;
}

// Names are compared exactly, and "OnPaymentOk" begins with a capital unlike the rest. A message
// with another name is only logged.
void PurchasesAndroidBinding::Hear(const std::string& message, const std::string& text) {
    logger.LogDebug("[Purchases] {0}: {1}", message, text);
    if (message == "onProductsUpdateFinished") {
        // One message answers both the start and a later request for products; ending a wait that
        // isn't open does nothing.
        start.End({});
        update.End(text.empty() ? std::vector<std::string>() : PartsOf(text, '|'));
    } else if (message == "onProductsUpdateFailed") {
        update.End(Failure(PurchaseErrorType::ProductsRetrievalFailed, text));
    } else if (message == "onPurchasesDisabled") {
        start.End(Failure(PurchaseErrorType::FailedToInitialize, text));
    } else if (message == "onPurchasesRestoreFinished") {
        OnPurchasesRestoreFinished(text);
    } else if (message == "onPurchaseSuccess") {
        OnPurchaseSuccess(text);
    } else if (message == "OnPaymentOk") {
        // Ends no wait: it only tells the listeners, and a text that can't be read is passed over.
        if (const auto paid = ReadPurchase(text)) PaymentOk(*paid);
    } else if (message == "onPurchaseError") {
        OnPurchaseError(text);
    }
}

// The payment may forget it as soon as whoever waited has it.
void PurchasesAndroidBinding::OnPurchaseSuccess(const std::string& text) {
    const std::optional<Purchase> paid = ReadPurchase(text);
    if (!paid) {
        // Something was paid, and whatever it is will be found among the orders.
        currentPurchaseSku.clear();
        return purchase.End(Failure(PurchaseErrorType::PurchasePending, ""));
    }
    // Both must hold. If "tickets_2" is waited for and another SKU is paid, that one goes out as
    // an event and the wait stays open. After `StopWaiting` nobody waits, so a late payment goes
    // the same way.
    if (purchase.Is() && paid->sku == currentPurchaseSku) {
        // Cleared before the wait ends, since whoever waited may start the next purchase at once,
        // and clearing afterwards would wipe the SKU of that one.
        currentPurchaseSku.clear();
        purchase.End(*paid);
    } else {
        PendingPurchaseSucceeded(*paid);
    }
    // Names the SKU that was paid, as `currentPurchaseSku` may already belong to the next
    // purchase. The flag is false here and true for restored purchases.
    native.CallStatic("finishTransaction", {paid->sku, false});
}

void PurchasesAndroidBinding::OnPurchaseError(const std::string& text) {
    const std::size_t end = text.find(';');
    // Only the first ';' divides: "USER_CANCELED;closed" gives the reason "closed". Without one,
    // the whole text serves as both name and reason. `StopWaiting` sends "PURCHASE_PENDING;",
    // which leaves the reason empty.
    const std::string reason = end == text.npos ? text : text.substr(end + 1);
    currentPurchaseSku.clear();
    purchase.End(Failure(ErrorNamed(text.substr(0, end)), reason));
}

void PurchasesAndroidBinding::OnPurchasesRestoreFinished(const std::string& text) {
    const Result<Restoration> told = FromJson<Restoration>(text);
    // JSON that can't be read and an answer without success end the same way, and no transaction
    // is finished for them.
    if (!told || !told->success) {
        return restoration.End(
            Failure(PurchaseErrorType::PurchaseRestoreFailed, "Failed to restore purchases"));
    }
    std::vector<Purchase> purchases;
    for (const RestoredPurchase& one : told->restoredPurchases)
        purchases.push_back(MakePurchase(one.sku, one.orderId, one.expirationDate));
    // The result gets a copy, as the loop below still needs the list. The transactions are
    // finished only after whoever waited has been told.
    restoration.End(purchases);
    for (const Purchase& one : purchases) native.CallStatic("finishTransaction", {one.sku, true});
}

}  // namespace Vuderaz::Platform::Purchases
