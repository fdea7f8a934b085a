#pragma once

#include "engine/core/Event.h"
#include "platform/core/Results.h"
#include "platform/wallet/WalletBalance.h"
#include "protocol/CurrencyConversionChart.h"

namespace Vuderaz::Platform::Wallet {

// What the wallet holds, as the service told it last, and with what was booked here since.
class WalletCache {
public:
    const WalletBalance& Balance() const { return balance; }
    const Protocol::CurrencyConversionChart& Conversions() const { return conversions; }
    void SetBalance(WalletBalance told);
    void SetConversions(Protocol::CurrencyConversionChart told);

    // None for a currency that the service doesn't know.
    std::optional<std::int64_t> Currency(const std::string& type) const;

    // A `WalletError` that tells what is wrong with the first currency that can't be booked. `doing` is what
    // the player wanted: "deducting funds".
    Result<> CanEarn(const std::string& doing, const Amounts& amounts) const;
    Result<> CanSpend(const std::string& doing, const Amounts& amounts) const;
    // All of them or, with an error, none.
    Result<> Earn(const std::string& doing, const Amounts& amounts);
    Result<> Spend(const std::string& doing, const Amounts& amounts);

    // After each change.
    Engine::Event<const WalletCache&> changed;

private:
    void Book(const Amounts& amounts, int sign);

    WalletBalance balance;
    Protocol::CurrencyConversionChart conversions;
};

}  // namespace Vuderaz::Platform::Wallet
