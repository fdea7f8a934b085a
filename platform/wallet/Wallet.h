#pragma once

#include <string>

#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/networking/ServiceClient.h"
#include "platform/wallet/WalletAnalytics.h"
#include "platform/wallet/WalletCache.h"
#include "platform/wallet/WalletOptions.h"

namespace Vuderaz::Platform {

struct PlatformAccountError;

namespace Wallet {

// The player's currencies, as the wallet service keeps them, and what they cost in each other. Whatever goes
// wrong comes back as a `WalletError`.
class Wallet {
public:
    template <class T>
    using Outcome = Engine::Task<Result<T>>;

    Wallet(IPlatformNetworking& networking, Analytics::IAnalytics& analytics, PlatformLogger logger,
           WalletOptions options);

    // Opens the wallet. Only after that has failed can it be asked for again.
    Engine::Task<> Initialize();
    bool IsInitialized() const { return state == State::Initialized; }
    // The player has no account to keep a wallet with.
    void Fail(const PlatformAccountError& error) const;

    // What is remembered, which changes with each booking.
    WalletCache& Cache() { return cache; }
    const WalletAnalytics& Reports() const { return analytics; }

    Outcome<WalletBalance> GetWalletBalance();
    Outcome<Protocol::CurrencyConversionChart> GetConversionRates();

    // Of each currency that converts into this one, how much has to be paid for so much of it.
    Result<Amounts> GetConversionCosts(const std::string& destinationCurrencyType,
                                       std::int64_t destinationAmount) const;

    // What is taken stays taken here when the service doesn't answer, until it is heard again.
    Outcome<WalletBalance> DeductFunds(TransactionParams params,
                                       WalletUpdatePolicy policy = WalletUpdatePolicy::SyncCacheWithService);
    // Buys so much of one currency with another.
    Outcome<WalletBalance> ConvertFunds(std::string sourceCurrencyType, std::string destinationCurrencyType,
                                        std::int64_t destinationAmount, std::string reason,
                                        WalletUpdatePolicy policy = WalletUpdatePolicy::SyncCacheWithService);
    // The service adds something only for developers.
    Outcome<WalletBalance> AddFunds(TransactionParams params,
                                    WalletUpdatePolicy policy = WalletUpdatePolicy::CacheOnly);

private:
    enum class State { New, Initializing, Initialized };

    Result<> Ready(const char* doing) const;
    // Asks for a balance, and remembers it.
    Outcome<WalletBalance> Hear(std::string doing, ServiceRequest request);

    ServiceClient service;
    WalletAnalytics analytics;
    PlatformLogger logger;
    WalletOptions options;
    WalletCache cache;
    State state = State::New;
    int underWay = 0;
    bool mayOvertake = false;  // as several were asked at once
};

}  // namespace Wallet
}  // namespace Vuderaz::Platform
