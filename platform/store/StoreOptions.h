#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <vector>

#include "engine/async/Task.h"
#include "platform/core/Results.h"
#include "platform/store/Content.h"

namespace Vuderaz::Platform::Store {

// One currency given up for another: "10(coin) -> 1(ticket)".
struct ConversionPair {
    Currency source, target;

    friend bool operator==(const ConversionPair&, const ConversionPair&) = default;
};
inline std::string ToString(const ConversionPair& pair) {
    return Engine::Format("{0}({1}) -> {2}({3})", pair.source.amount, pair.source.type, pair.target.amount,
                          pair.target.type);
}

// --- What the store needs of the game

// The player's currencies.
class ICharger {
public:
    virtual ~ICharger() = default;

    // All of it, or nothing.
    virtual bool SpendCurrencies(const CurrencyAmounts& currencies, const std::string& reason) = 0;
    virtual bool HasEnoughCurrency(const CurrencyAmounts& currencies) const = 0;
};

// Hands over what was bought.
class IContentGiver {
public:
    virtual ~IContentGiver() = default;

    // Whether all of it can be given. Asked before anything is paid.
    virtual Result<> Check(const Content& content) const = 0;
    // All of it, or nothing. What comes from a payment that was handed over before is nothing, and a success.
    virtual Result<> Give(const Content& content) = 0;
    // Whether nothing of that payment can be lost any more, though the game ended now and the player went on
    // with another device. Until then the order stays open, and each of their devices hands it over.
    virtual bool IsKept(const std::string& transactionIdentifier) const = 0;
};

// --- What helps a player who lacks a currency

class ICurrencyConverter {
public:
    virtual ~ICurrencyConverter() = default;

    virtual bool ExistsConversionsTo(const std::vector<std::string>& currencies) const = 0;
    virtual CurrencyAmounts MissingCurrencies(const CurrencyAmounts& expected) const = 0;
    virtual std::vector<ConversionPair> GetConversionPairs(const CurrencyAmounts& amounts) const = 0;
    virtual CurrencyAmounts GetConversionCosts(const CurrencyAmounts& amounts) const = 0;
    virtual Engine::Task<Result<>> ConvertCurrencies(std::vector<ConversionPair> pairs) = 0;
};

class IConversionConfirmationHook {
public:
    virtual ~IConversionConfirmationHook() = default;
    // Whether the player agrees.
    virtual Engine::Task<bool> ConversionConfirmationHook(std::vector<ConversionPair> pairs) = 0;
};

class ICallIapToAcquireCurrencyHook {
public:
    virtual ~ICallIapToAcquireCurrencyHook() = default;
    // Which product the player wants to buy for money, to have what is missing.
    virtual Engine::Task<Result<std::string>> CallIapToAcquireCurrencyHook(CurrencyAmounts missing) = 0;
};

// Whatever the game leaves out does nothing: see NullAdapters.
struct StoreOptions {
    std::shared_ptr<IContentGiver> contentGiver;
    std::shared_ptr<ICharger> charger;
    std::shared_ptr<ICurrencyConverter> currencyConverter;
    std::shared_ptr<ICallIapToAcquireCurrencyHook> callIapToAcquireCurrencyHook;
    std::shared_ptr<IConversionConfirmationHook> conversionConfirmationHook;
    std::chrono::seconds startPurchaseTimeout{0};
};

// --- What the game asks of the store

// Where a purchase began, for analytics.
struct AnalyticsPlacement {
    std::string value;

    static AnalyticsPlacement Other(std::string value) { return {std::move(value)}; }
    static const AnalyticsPlacement StoreListing, PiggyBank, PopupPersonalOffer, PopupRollingOffer,
        OptimisticPurchaseCharging, AdapterCurrencyConversion;
};
inline const AnalyticsPlacement AnalyticsPlacement::StoreListing{"StoreListing"};
inline const AnalyticsPlacement AnalyticsPlacement::PiggyBank{"PiggyBank"};
inline const AnalyticsPlacement AnalyticsPlacement::PopupPersonalOffer{"PopupPersonalOffer"};
inline const AnalyticsPlacement AnalyticsPlacement::PopupRollingOffer{"PopupRollingOffer"};
inline const AnalyticsPlacement AnalyticsPlacement::OptimisticPurchaseCharging{"OptimisticPurchaseCharging"};
inline const AnalyticsPlacement AnalyticsPlacement::AdapterCurrencyConversion{"AdapterCurrencyConversion"};

struct PurchaseParams {
    std::string productId;
    AnalyticsPlacement placement{};
    // Goes with the payment.
    TextMap customMetadata{};
    // Whether the goods count as soon as they are given. Else the game shows first how they arrive.
    bool countsAtOnce = false;
};

}  // namespace Vuderaz::Platform::Store

template <>
struct std::hash<Vuderaz::Platform::Store::ConversionPair> {
    std::size_t operator()(const Vuderaz::Platform::Store::ConversionPair& pair) const noexcept {
        const std::hash<Vuderaz::Platform::Store::Currency> hash;
        return hash(pair.source) * 397 ^ hash(pair.target);
    }
};
