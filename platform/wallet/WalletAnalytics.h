#pragma once

#include <cstdint>
#include <string>

#include "platform/wallet/WalletBalance.h"

namespace Vuderaz::Platform::Analytics {
class IAnalytics;
}

namespace Vuderaz::Platform::Wallet {

// How much was booked of a currency, and what the wallet held of it.
struct Booking {
    std::string currency;
    std::int64_t amount = 0, balance = 0;
};

// Tells analytics what comes and goes.
class WalletAnalytics {
public:
    explicit WalletAnalytics(Analytics::IAnalytics& analytics) : analytics(&analytics) {}

    void EarnCurrency(const Booking& earned, const std::string& reason) const;
    void SpendCurrency(const Booking& spent, const std::string& reason) const;
    void ConvertCurrency(const Booking& spent, const Booking& earned, const std::string& reason) const;
    // All that the wallet holds.
    void CurrenciesBalance(const Amounts& currencies) const;

private:
    Analytics::IAnalytics* analytics;
};

}  // namespace Vuderaz::Platform::Wallet
