#pragma once

#include "platform/store/StoreOptions.h"
#include "platform/wallet/Wallet.h"

// What a store can do with the wallet's currencies. One whose game has none of its own pays with these.
namespace Vuderaz::Platform::Wallet {

class CurrencyCharger final : public Store::ICharger {
public:
    explicit CurrencyCharger(Wallet& wallet) : wallet(wallet) {}

    bool SpendCurrencies(const Amounts& currencies, const std::string& reason) override;
    bool HasEnoughCurrency(const Amounts& currencies) const override;

private:
    Wallet& wallet;
};

// Gets what is missing for one currency, the source. Without a source nothing converts.
class CurrencyConverter final : public Store::ICurrencyConverter {
public:
    explicit CurrencyConverter(Wallet& wallet, std::string conversionSource = "")
        : wallet(wallet),
          source(std::move(conversionSource)) {}

    bool ExistsConversionsTo(const std::vector<std::string>& currencies) const override;
    Amounts MissingCurrencies(const Amounts& expected) const override;
    std::vector<Store::ConversionPair> GetConversionPairs(const Amounts& amounts) const override;
    // Of each, in the source.
    Amounts GetConversionCosts(const Amounts& amounts) const override;
    // Ends when all are converted, or with the first that wasn't.
    Engine::Task<Result<>> ConvertCurrencies(std::vector<Store::ConversionPair> pairs) override;

private:
    std::int64_t PriceOf(const std::string& currency, std::int64_t amount) const;

    Wallet& wallet;
    std::string source;
};

class CurrencyGiver {
public:
    explicit CurrencyGiver(Wallet& wallet) : wallet(wallet) {}

    Result<> Give(const Amounts& currencies, const std::string& reason = "");

private:
    Wallet& wallet;
};

// Pays with the wallet where the game didn't say how.
void PayWith(Wallet& wallet, Store::StoreOptions& options, const PlatformLogger& logger);

}  // namespace Vuderaz::Platform::Wallet
