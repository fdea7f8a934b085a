#pragma once

#include <stdexcept>
#include <string>

#include "platform/core/Results.h"

namespace Vuderaz::Platform::Store {

// Why the store didn't do what it was asked: `ErrorAs<StoreError>(result.error())->error`.
class StoreError : public std::runtime_error {
public:
    explicit StoreError(Error error) : std::runtime_error(error.message), error(std::move(error)) {}

    const Error error;
};

inline Exception Failure(Error error) { return Engine::MakeError<StoreError>(std::move(error)); }
inline bool IsFailure(const Exception& exception, const Error& expected) {
    const auto* failure = Engine::ErrorAs<StoreError>(exception);
    return failure && failure->error == expected;
}

// Those that callers tell apart. What else there is to say comes `WithMetadata`.
namespace Errors {

inline const Error NotInitialized{"NotInitialized", "Store is not initialized yet", {}};
inline const Error AlreadyInitialized{"AlreadyInitialized", "Store is already initialized", {}};
inline const Error InsufficientCurrencies{
    "InsufficientCurrencies", "Player has insufficient currencies to complete the purchase", {}};
inline const Error CurrencyConversionFailed{"CurrencyConversionFailed", "Currency conversion has failed", {}};
inline const Error CurrencyConversionDeclined{
    "CurrencyConversionDeclined", "Currency conversion was declined", {}};
inline const Error UnrecognizedSource{"UnrecognizedSource", "Purchase source is not supported", {}};
inline const Error PurchaseDeclined{"PurchaseDeclined", "Purchase was declined by the player", {}};
inline const Error ProductNotFound{"ProductNotFound", "Product was not found", {}};
inline const Error ProductSupplyLimitReached{
    "ProductSupplyLimitReached", "Product reached its supply limit and can not be purchased again", {}};
inline const Error SubscriptionsNotSupported{
    "SubscriptionsNotSupported", "Subscriptions are not supported yet", {}};
inline const Error ConcurrentIapPurchaseNotAllowed{
    "ConcurrentIapPurchaseNotAllowed", "Another IAP is being processed, concurrent IAPs are not allowed", {}};
inline const Error PurchaseFailed{"PurchaseFailed", "Purchase has failed", {}};

// Of an answer of the service. Its metadata has "statusCode".
inline constexpr const char* responseError = "ResponseError";
// The code tells how bad it is, the message what it is.
inline constexpr const char* contentNotGiven = "PurchaseWithVirtualCurrencyFailedToDeliverContent";
inline constexpr const char* paidContentNotGiven = "PurchaseWithIAPFailedToDeliverContent";
inline constexpr const char* claimFailed = "OrderClaimingFailure";
// The code begins with this, and ends with why.
inline constexpr const char* paymentNotStarted = "PurchasesInitFailureOnStore:";

}  // namespace Errors

}  // namespace Vuderaz::Platform::Store
