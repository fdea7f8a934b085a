#include "platform/store/NullAdapters.h"

#include "platform/store/StoreError.h"

namespace Vuderaz::Platform::Store {

bool NullCharger::SpendCurrencies(const CurrencyAmounts& currencies, const std::string&) {
    for (const auto& [type, amount] : currencies)
        logger.LogInfo("[Store] NullCharger: spending currency {0} (amount: {1})", type, amount);
    return true;
}

Result<> NullContentGiver::Give(const Content& content) {
    logger.LogInfo(
        "[Store] NullContentGiver: delivering content to player for order ID {0} and transaction ID "
        "{1}... (dummy)",
        content.identification.orderIdentifier, content.identification.transactionIdentifier);
    for (const Item& item : content.items)
        logger.LogInfo("[Store] NullContentGiver: Giving item {0}", item.itemInfoId);
    for (const auto& [type, amount] : content.currencies)
        logger.LogInfo("[Store] NullContentGiver: Giving currency {0} (amount: {1})", type, amount);
    return {};
}

Engine::Task<Result<std::string>> NullCallIapToAcquireCurrencyHook::CallIapToAcquireCurrencyHook(
    CurrencyAmounts) {
    co_return Failure({"NotImplemented", "Not implemented", {}});
}

StoreOptions Completed(StoreOptions options, const PlatformLogger& logger) {
    if (!options.charger) options.charger = std::make_shared<NullCharger>(logger);
    if (!options.contentGiver) options.contentGiver = std::make_shared<NullContentGiver>(logger);
    if (!options.currencyConverter) options.currencyConverter = std::make_shared<NullCurrencyConverter>();
    if (!options.conversionConfirmationHook)
        options.conversionConfirmationHook = std::make_shared<NullConversionConfirmationHook>();
    if (!options.callIapToAcquireCurrencyHook)
        options.callIapToAcquireCurrencyHook = std::make_shared<NullCallIapToAcquireCurrencyHook>();
    return options;
}

}  // namespace Vuderaz::Platform::Store
