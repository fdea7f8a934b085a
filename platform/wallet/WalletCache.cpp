/*
 * Remembers the balance and the conversion rates, and books changes to the balance locally. Earn
 * and Spend first check all amounts and only then book them, so a refused booking changes nothing.
 * Whatever does change the cache notifies the listeners afterwards, when the new values can be
 * read.
 */
#include "platform/wallet/WalletCache.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"

namespace Vuderaz::Platform::Wallet {

using enum WalletErrorType;

// The error's name goes only into the text of what(); the reason member stays without it.
WalletError::WalletError(WalletErrorType error, const std::string& reason)
    : std::runtime_error(std::string(Engine::NameOf(error)) + ": " + reason),
      error(error),
      reason(reason) {}

void WalletCache::SetBalance(WalletBalance told) {
    // Replaces everything, including what was booked only here.
    balance = std::move(told);
    changed(*this);
}

void WalletCache::SetConversions(Protocol::CurrencyConversionChart told) {
    conversions = std::move(told);
    changed(*this);
}

// Tells an unknown currency, which gives nothing, from a known one of which 0 is held.
std::optional<std::int64_t> WalletCache::Currency(const std::string& type) const {
    const WalletCurrency* currency = balance.currencies.Find(type);
    return currency ? std::optional(currency->amount) : std::nullopt;
}

Result<> WalletCache::CanEarn(const std::string& doing, const Amounts& amounts) const {
    for (const auto& [type, amount] : amounts) {
        const std::optional<std::int64_t> held = Currency(type);
        const std::string failed = "failed " + doing + " for currency " + type;
        if (!held) {
            return Engine::MakeError<WalletError>(
                UnknownCurrencyType,
                failed + " (unknown currency): Currency type " + type + " does not exist.");
        }
        // Zero is allowed. The builtin reports a sum that doesn't fit in 64 bits without the
        // undefined behaviour of a plain signed addition.
        if (std::int64_t sum = 0; amount < 0 || __builtin_add_overflow(*held, amount, &sum)) {
            return Engine::MakeError<WalletError>(
                InvalidCurrencyAmount,
                failed +
                    Engine::Format(" (invalid currency amount): Currency amount {0} is invalid.", amount));
        }
    }
    return {};
}

Result<> WalletCache::CanSpend(const std::string& doing, const Amounts& amounts) const {
    for (const auto& [type, amount] : amounts) {
        // Leaves unknown currencies and negative amounts to CanEarn, so the currency is sure to
        // exist when it is read below. Spending exactly what is held is fine: 50 out of 50 leaves
        // 0.
        if (Result<> known = CanEarn(doing, {{type, amount}}); !known) return known;
        if (*Currency(type) < amount) {
            return Engine::MakeError<WalletError>(
                InsufficientFunds,
                "failed " + doing +
                    Engine::Format(" for currency ({0}, {1}): insufficient funds (cache)", type, amount));
        }
    }
    return {};
}

Result<> WalletCache::Earn(const std::string& doing, const Amounts& amounts) {
    const Result<> possible = CanEarn(doing, amounts);
    if (possible) Book(amounts, 1);
    return possible;
}

Result<> WalletCache::Spend(const std::string& doing, const Amounts& amounts) {
    const Result<> possible = CanSpend(doing, amounts);
    if (possible) Book(amounts, -1);
    return possible;
}

void WalletCache::Book(const Amounts& amounts, int sign) {
    // Find's result is used unchecked, so the amounts must have passed CanEarn or CanSpend first.
    // The sign is 1 to add and -1 to take away.
    for (const auto& [type, amount] : amounts) balance.currencies.Find(type)->amount += sign * amount;
    changed(*this);
}

}  // namespace Vuderaz::Platform::Wallet
