/*
 * Keeps the player's currencies together with a wallet service: a cache holds the last known
 * balance and rates, and bookings are checked against it before the service is asked. The builder
 * part puts the wallet on the platform and opens it once the player is authenticated. Initialize
 * fills the cache; until that has worked, Ready turns the other operations away. Requests that
 * bring a balance go through Hear, which writes the answer into the cache and sorts out answers
 * that may overtake each other. Refusals come back as results and aren't thrown.
 */
#include "platform/wallet/Wallet.h"

#include "platform/accounts/PlatformAccountManager.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithWallet(WalletOptions wanted) {
    return With(ServicePlace::Wallet, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        // Without analytics no wallet is added and the service isn't reported, so nothing else may
        // count on the wallet being there just because the options were given.
        auto* analytics = platform.Find<Analytics::IAnalytics>();
        if (!analytics) {
            platform.Get<PlatformLogger>().LogWarning(
                "WalletOptions was set but not all dependencies are initialized.");
            return;
        }
        auto& wallet = platform.Add<Wallet::Wallet>(platform.Get<IPlatformNetworking>(), *analytics,
                                                    platform.Get<PlatformLogger>(), wanted);
        // A result can come more than once. One with an error leaves the wallet's state alone, so
        // a later good one can still open it, also after an earlier attempt to initialize has
        // failed.
        platform.authenticationResult.Subscribe([&wallet](const PlatformAuthenticationResult& result) {
            if (result.error) {
                wallet.Fail(*result.error);
            } else if (!wallet.IsInitialized()) {
                wallet.Initialize();
            }
        });
        platform.Report(PlatformService::Wallet);
    });
}

namespace Wallet {

using Engine::Task;
using Protocol::CurrencyConversionChart;
using Protocol::CurrencyConversionRate;
using enum WalletErrorType;

namespace {

struct BalanceAnswer {
    WalletBalance walletBalance;
    static auto Fields() { return Engine::Members<&BalanceAnswer::walletBalance>(); }
};

struct RatesAnswer {
    std::vector<CurrencyConversionRate> conversionRates;
    static auto Fields() { return Engine::Members<&RatesAnswer::conversionRates>(); }
};

// How the wallet is set up comes as a text, with the rates in it.
struct InitializeAnswer {
    std::string walletConfigJson;
    WalletBalance walletBalance;
    static auto Fields() {
        return Engine::Members<&InitializeAnswer::walletConfigJson, &InitializeAnswer::walletBalance>();
    }
};

constexpr const char* askBalance = "GET /v1/wallet";

std::string Described(const TransactionParams& params) {
    return ToJson(Engine::Json{{"currencies", Engine::DataWriter().Write(params.currencies)},
                               {"reason", params.transactionLocation}});
}

// Wraps the cause's description into a NetworkResponseError, so callers see one error type whether
// the request or the reading of its answer failed.
Exception Unheard(const std::string& doing, const Exception& error) {
    return Engine::MakeError<WalletError>(NetworkResponseError,
                                          "failed " + doing + ": " + Engine::Describe(error));
}

}  // namespace

// The tasks here wait for answers, which don't come once the platform has ended: the wallet is still there.

Wallet::Wallet(IPlatformNetworking& networking, Analytics::IAnalytics& analytics, PlatformLogger logger,
               WalletOptions options)
    : service(networking, PlatformServiceHosts::WalletHost),
      analytics(analytics),
      logger(std::move(logger)),
      options(std::move(options)) {}

void Wallet::Fail(const PlatformAccountError& error) const {
    if (options.initialized)
        options.initialized(Engine::MakeError<WalletError>(NotInitialized, error.message));
}

// Moves the state from New to Initializing before the first wait, so a second call that comes
// meanwhile is logged and dropped. A failure puts it back to New, which is what allows another
// attempt.
Task<> Wallet::Initialize() {
    if (state != State::New) {
        logger.LogError("Ignoring request to initialize Wallet because it was already requested before");
        co_return;
    }
    state = State::Initializing;
    logger.LogDebug("Initializing wallet from the backend service");
    const Result<InitializeAnswer> answer = co_await service.Ask<InitializeAnswer>({"GET /v1/wallet/init"});
    // Two steps can fail here, the request and the parsing of the text inside its answer. The
    // request's error is carried over into config, so the one check below covers both.
    const Result<RatesAnswer> config =
        answer ? FromJson<RatesAnswer>(answer->walletConfigJson) : Result<RatesAnswer>(answer.error());
    if (!config) {
        state = State::New;
        // Only a ServiceError with code 404 gets the text about a missing game config. Other
        // failures, an unreadable config among them, get the one about the connection.
        const auto* refusal = Engine::ErrorAs<ServiceError>(config.error());
        const Exception error =
            Unheard(refusal && refusal->code == 404
                        ? "initializing wallet from backend service. Please configure your game in the "
                          "wallet service "
                          "(backend) because a wallet config could not be found for your game"
                        : "initializing wallet from backend service. Please, check your internet connection, "
                          "required "
                          "for initializing the Wallet",
                    config.error());
        logger.LogError(
            "Failed to initialize the Wallet service because the Wallet content could not be fetched: {0}",
            error->what());
        if (options.initialized) options.initialized(error);
        co_return;
    }
    // Both setters notify the cache's listeners while the state is still Initializing, so a
    // listener that calls the wallet's operations from there is refused by Ready. The initialized
    // callback comes last, when they work.
    cache.SetBalance(answer->walletBalance);
    cache.SetConversions(CurrencyConversionChart(config->conversionRates));
    state = State::Initialized;
    logger.LogInfo("Wallet service was successfully initialized");
    if (options.initialized) options.initialized({});
}

Result<> Wallet::Ready(const char* doing) const {
    if (IsInitialized()) return {};
    return Engine::MakeError<WalletError>(
        NotInitialized, std::string("failed ") + doing + " because wallet SDK has not been initialized yet.");
}

// Takes its arguments by value because the coroutine uses them after it has been suspended, when
// the caller's own may be gone.
Wallet::Outcome<WalletBalance> Wallet::Hear(std::string doing, ServiceRequest request) {
    // Marks that requests overlap. With a deduct under way (1) and an add sent after it (2), the
    // service may book in one order and the answers arrive in the other, so the last to arrive
    // needn't be the newest.
    if (underWay++ > 0) mayOvertake = true;
    const Result<BalanceAnswer> answer = co_await service.Ask<BalanceAnswer>(std::move(request));
    // Counted down before the error check, or one failed request would keep the count above zero
    // and the balance would never be asked for again below.
    --underWay;
    if (!answer) co_return Unheard(doing, answer.error());
    cache.SetBalance(answer->walletBalance);
    // The answer that came last may be from before the other bookings.
    if (underWay == 0 && std::exchange(mayOvertake, false)) {
        // Once no request is left, one more is sent for the balance, and its answer replaces the
        // doubtful one. The mark was cleared beforehand, so this request doesn't set off another
        // by itself. If it fails, the cache keeps the last answer.
        const Outcome<WalletBalance> hearing = Hear(doing, {askBalance});
        (co_await hearing).Ignore();
    }
    // This is the answer to the caller's own request. After an overlap the cache may already hold
    // a newer balance.
    co_return answer->walletBalance;
}

Wallet::Outcome<WalletBalance> Wallet::GetWalletBalance() {
    const Result<> ready = Ready("getting wallet balance");
    if (!ready) co_return ready.error();
    co_return co_await Hear("requesting the wallet balance", {askBalance});
}

Wallet::Outcome<CurrencyConversionChart> Wallet::GetConversionRates() {
    const Result<> ready = Ready("getting wallet currency conversion rates");
    if (!ready) co_return ready.error();
    const Result<RatesAnswer> answer = co_await service.Ask<RatesAnswer>({"GET /v1/wallet/conversions"});
    if (!answer) co_return Unheard("requesting the currency rates", answer.error());
    cache.SetConversions(CurrencyConversionChart(answer->conversionRates));
    co_return cache.Conversions();
}

// Works from the cache alone and asks the service nothing. It doesn't look at whether the player
// can afford the costs.
Result<Amounts> Wallet::GetConversionCosts(const std::string& destinationCurrencyType,
                                           std::int64_t destinationAmount) const {
    const std::string doing = "getting conversion cost";
    if (const Result<> ready = Ready("getting wallet conversion costs"); !ready) return ready.error();
    // Refuses a currency the wallet doesn't know, a negative amount, and one that would overflow
    // the balance.
    const Result<> known = cache.CanEarn(doing, {{destinationCurrencyType, destinationAmount}});
    if (!known) return known.error();
    Amounts costs;
    // A currency may have rates to several others. Those without a price for this destination are
    // left out, and one that comes up twice just sets the same price again.
    for (const CurrencyConversionRate& rate : cache.Conversions().Rates()) {
        const auto price =
            cache.Conversions().GetPriceForAmount(rate.from, destinationCurrencyType, destinationAmount);
        if (price) costs.Set(rate.from, *price);
    }
    if (!costs.Empty()) return costs;
    return Engine::MakeError<WalletError>(
        UnknownConversionRate,
        "failed " + doing + " for currency " + destinationCurrencyType + ": unknown conversion rate");
}

Wallet::Outcome<WalletBalance> Wallet::DeductFunds(TransactionParams params, WalletUpdatePolicy policy) {
    const std::string doing = "deducting funds";
    const Result<> ready = Ready("deducting funds from wallet");
    if (!ready) co_return ready.error();
    logger.LogDebug("Deducting currency funds with update policy {0}.", policy);
    // Booked here before the service is asked, so requests that overlap can't spend the same
    // funds: with 100 held, a second deduction of 60 finds 40 and is refused without a request.
    const Result<> spent = cache.Spend(doing, params.currencies);
    if (!spent) co_return spent.error();
    if (policy == WalletUpdatePolicy::CacheOnly) co_return cache.Balance();

    const Outcome<WalletBalance> hearing =
        Hear(doing, {.route = "POST /v1/wallet/deduct", .body = Described(params)});
    const Result<WalletBalance> balance = co_await hearing;
    if (!balance) co_return balance;
    // Runs only after the service has agreed. The cache then holds the new balance, so analytics
    // gets what is left, or 0 for a currency the service no longer lists.
    for (const auto& [type, amount] : params.currencies)
        analytics.SpendCurrency({type, amount, cache.Currency(type).value_or(0)}, params.transactionLocation);
    co_return balance;
}

Wallet::Outcome<WalletBalance> Wallet::ConvertFunds(std::string source, std::string destination,
                                                    std::int64_t amount, std::string reason,
                                                    WalletUpdatePolicy policy) {
    const std::string doing = "converting funds";
    const Result<> ready = Ready("converting wallet funds");
    if (!ready) co_return ready.error();
    // The zero for the source only checks that the currency is known; its price is checked once it
    // has been worked out.
    const Result<> known = cache.CanEarn(doing, {{source, 0}, {destination, amount}});
    if (!known) co_return known.error();
    const auto price = cache.Conversions().GetPriceForAmount(source, destination, amount);
    if (!price) {
        co_return Engine::MakeError<WalletError>(
            UnknownConversionRate, "failed " + doing + " for currency (" + source + ", " + destination +
                                       "): unknown conversion rate");
    }
    const Result<> affordable = cache.CanSpend(doing, {{source, *price}});
    if (!affordable) co_return affordable.error();
    if (policy == WalletUpdatePolicy::CacheOnly) {
        // Both bookings were checked above, so their results are dropped. Listeners are notified
        // twice, and the first time the price is gone but the purchase isn't there yet.
        cache.Spend(doing, {{source, *price}}).Ignore();
        cache.Earn(doing, {{destination, amount}}).Ignore();
        co_return cache.Balance();
    }

    // Analytics is told what there was before.
    const Booking spent{source, *price, *cache.Currency(source)};
    const Booking earned{destination, amount, *cache.Currency(destination)};
    logger.LogDebug("Converting {0} currencies to get {1} {2} on server.", source, amount, destination);
    // Unlike DeductFunds, nothing is booked in the cache beforehand. The new balance comes with
    // the answer, so a failed request leaves the cache as it was.
    const Outcome<WalletBalance> hearing =
        Hear(doing, {.route = "POST /v1/wallet/convert",
                     .body = ToJson(Engine::Json{{"sourceCurrencyType", source},
                                                 {"destinationCurrencyType", destination},
                                                 {"destinationCurrencyAmount", amount},
                                                 {"reason", reason}})});
    const Result<WalletBalance> balance = co_await hearing;
    if (balance) analytics.ConvertCurrency(spent, earned, reason);
    co_return balance;
}

Wallet::Outcome<WalletBalance> Wallet::AddFunds(TransactionParams params, WalletUpdatePolicy policy) {
    const std::string doing = "adding funds";
    const Result<> ready = Ready("adding funds to wallet");
    if (!ready) co_return ready.error();
    logger.LogDebug("Adding currency funds with update policy {0}.", policy);
    // The cache has the funds before the service is asked, and a failed request doesn't take them
    // back; the next balance heard replaces them.
    const Result<> earned = cache.Earn(doing, params.currencies);
    if (!earned) co_return earned.error();
    if (policy == WalletUpdatePolicy::CacheOnly) co_return cache.Balance();
    const Outcome<WalletBalance> hearing =
        Hear(doing, {.route = "POST /v1/wallet/add", .body = Described(params)});
    co_return co_await hearing;
}

}  // namespace Wallet
}  // namespace Vuderaz::Platform
