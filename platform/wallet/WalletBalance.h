#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

#include "engine/data/Members.h"
#include "platform/core/TextMap.h"

namespace Vuderaz::Platform::Wallet {

// So much of each currency, by its type.
using Amounts = Engine::OrderedMap<std::string, std::int64_t>;

struct CurrencyMetadata {
    TextMap propertyMap;

    static auto Fields() { return Engine::Members<&CurrencyMetadata::propertyMap>(); }
};

struct WalletCurrency {
    std::string type;
    std::int64_t amount = 0;
    Engine::OrderedMap<std::string, CurrencyMetadata> metadata;

    static auto Fields() {
        return Engine::Members<&WalletCurrency::type, &WalletCurrency::amount, &WalletCurrency::metadata>();
    }
};

struct WalletBalance {
    Engine::OrderedMap<std::string, WalletCurrency> currencies;

    static auto Fields() { return Engine::Members<&WalletBalance::currencies>(); }
};

// What is to be booked, and where in the game: the service and analytics take that for the reason.
struct TransactionParams {
    std::string transactionLocation;
    Amounts currencies;
};

// Whether the service books as well, or only what is remembered here changes until it is heard again.
enum class WalletUpdatePolicy { SyncCacheWithService, CacheOnly };

enum class WalletErrorType {
    UnknownCurrencyType,
    InvalidCurrencyAmount,
    NotInitialized,
    InsufficientFunds,
    UnknownConversionRate,
    NetworkResponseError,
};

class WalletError : public std::runtime_error {
public:
    WalletError(WalletErrorType error, const std::string& reason);

    WalletErrorType error;
    std::string reason;
};

}  // namespace Vuderaz::Platform::Wallet
