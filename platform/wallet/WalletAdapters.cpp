/*
 * Lets a store pay, convert and give out currencies through the wallet. The charger and the giver
 * book in the cache alone and then tell analytics, while the converter reads prices from the cache
 * and leaves the buying to ConvertFunds. PayWith puts the charger and converter into the store's
 * options. They all hold the wallet by reference, so it has to outlive them.
 */
#include "platform/wallet/WalletAdapters.h"

#include <algorithm>

namespace Vuderaz::Platform::Wallet {

using Engine::Task;
using Store::ConversionPair;

bool CurrencyCharger::HasEnoughCurrency(const Amounts& currencies) const {
    return wallet.Cache().CanSpend("paying", currencies).IsSuccessful();
}

bool CurrencyCharger::SpendCurrencies(const Amounts& currencies, const std::string& reason) {
    if (!wallet.Cache().Spend("paying", currencies)) return false;
    // Told after the booking, so the balance is what remains: 30 spent out of 100 is sent with 70.
    for (const auto& [type, amount] : currencies)
        wallet.Reports().SpendCurrency({type, amount, *wallet.Cache().Currency(type)}, reason);
    return true;
}

bool CurrencyConverter::ExistsConversionsTo(const std::vector<std::string>& currencies) const {
    // An empty list counts as convertible as long as there is a source.
    return !source.empty() && std::ranges::all_of(currencies, [this](const std::string& type) {
        return wallet.Cache().Conversions().CanConvertCurrency(source, type);
    });
}

Amounts CurrencyConverter::MissingCurrencies(const Amounts& expected) const {
    Amounts missing;
    for (const auto& [type, amount] : expected) {
        // A currency the wallet doesn't know counts as none held. With 30 held and 50 expected, 20
        // is missing; what is fully covered is left out, so an empty result means nothing has to
        // be bought.
        const std::int64_t held = wallet.Cache().Currency(type).value_or(0);
        if (held < amount) missing.Set(type, amount - held);
    }
    return missing;
}

// Callers have asked whether there is one.
std::int64_t CurrencyConverter::PriceOf(const std::string& currency, std::int64_t amount) const {
    // Needs a price to be there, so ExistsConversionsTo has to be asked before the costs or the
    // pairs.
    return wallet.Cache().Conversions().GetPriceForAmount(source, currency, amount).value();
}

// All are paid in the same currency.
Amounts CurrencyConverter::GetConversionCosts(const Amounts& amounts) const {
    std::int64_t sum = 0;
    for (const auto& [type, amount] : amounts) sum += PriceOf(type, amount);
    return {{source, sum}};
}

std::vector<ConversionPair> CurrencyConverter::GetConversionPairs(const Amounts& amounts) const {
    std::vector<ConversionPair> pairs;
    for (const auto& [type, amount] : amounts)
        pairs.push_back({{PriceOf(type, amount), source}, {amount, type}});
    return pairs;
}

Task<Result<>> CurrencyConverter::ConvertCurrencies(std::vector<ConversionPair> pairs) {
    const std::string& reason = Store::AnalyticsPlacement::AdapterCurrencyConversion.value;
    std::vector<Task<Result<WalletBalance>>> converting;
    // Only the paid currency's type is handed on. ConvertFunds works out the price again from the
    // rates it has by then.
    for (const auto& [paid, bought] : pairs)
        converting.push_back(wallet.ConvertFunds(paid.type, bought.type, bought.amount, reason));
    Result<> outcome;
    // One failure doesn't stop the rest: all are awaited, the first error in the order of the
    // pairs is returned, and conversions that worked are not undone.
    for (const auto& one : converting) {
        const Result<WalletBalance> converted = co_await one;
        if (!converted && outcome) outcome = converted.error();
    }
    co_return outcome;
}

Result<> CurrencyGiver::Give(const Amounts& currencies, const std::string& reason) {
    // If one currency is refused, none is booked and analytics hears nothing.
    const Result<> given = wallet.Cache().Earn("giving", currencies);
    if (!given) return given;
    for (const auto& [type, amount] : currencies)
        wallet.Reports().EarnCurrency({type, amount, *wallet.Cache().Currency(type)}, reason);
    return given;
}

void PayWith(Wallet& wallet, Store::StoreOptions& options, const PlatformLogger& logger) {
    const auto tell = [&](const char* part) {
        logger.LogInfo(
            "Wallet has been enabled, but your game provided a {0} through StoreOptions. The {0} provided "
            "through store options will be used instead of the {0} from Wallet.",
            part);
    };
    // What the game has set itself is kept and only logged. The charger and the converter are
    // decided separately, so a store may end up with one of its own and one from the wallet.
    if (options.charger) {
        tell("charger");
    } else {
        options.charger = std::make_shared<CurrencyCharger>(wallet);
    }
    if (options.currencyConverter) {
        tell("currency converter");
    } else {
        options.currencyConverter = std::make_shared<CurrencyConverter>(wallet);
    }
}

}  // namespace Vuderaz::Platform::Wallet
