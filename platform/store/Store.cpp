/*
 * Registers the store with the platform and takes it from its start to its sales. Initialize
 * fetches the content and then starts the payment; answers of the service go into context.cache,
 * which the getters and the purchases read. Calls that need content pass AssertInitialized first,
 * so a fetch must have succeeded before them. Initialize and RequestStoreContent share the task in
 * starting and replace it only when it is done, so two starts of the payment don't overlap.
 */
#include "platform/store/Store.h"

#include "platform/accounts/PlatformAccountManager.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/store/NullAdapters.h"
#include "platform/store/StoreError.h"
#include "platform/wallet/WalletAdapters.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithStore(Store::StoreOptions wanted) {
    return With(ServicePlace::Store, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        auto* const analytics = platform.Find<Analytics::IAnalytics>();
        const PlatformLogger& logger = platform.Get<PlatformLogger>();
        // Without analytics no store is added at all, so whoever looks for it with Find must be
        // ready for null.
        if (!analytics)
            return logger.LogWarning("StoreOptions was set but not all dependencies are initialized.");
        const auto& accounts = platform.Get<Account::PlatformAccountManager>();
        auto& purchases = Purchases::AddPurchases(platform);
        // The captured options are const inside this lambda. The copy is what PayWith may change
        // and what the store then takes over.
        Store::StoreOptions options = wanted;
        if (auto* const wallet = platform.Find<Wallet::Wallet>()) Wallet::PayWith(*wallet, options, logger);
        // The gate asks the accounts each time it is called, so it follows the player signing in
        // or out after the store was built.
        platform.Add<Store::Store>(
            platform.Get<IPlatformNetworking>(), [&accounts] { return accounts.SignedIn(); }, *analytics,
            purchases, platform.Get<PlatformIdentification>().Game(), std::move(options), logger);
        platform.Report(PlatformService::Store);
        platform.Report(PlatformService::Purchases);
    });
}

namespace Store {

using Engine::Task;

namespace {

// The payment's own kind of failure stands in the code.
Exception PaymentFailure(const Exception& reason) {
    // An error of another type goes back unchanged; only a PurchaseError is turned into a store
    // failure, with its reason as the message.
    const auto* failure = Engine::ErrorAs<Purchases::PurchaseError>(reason);
    if (!failure) return reason;
    return Failure(
        {Errors::paymentNotStarted + std::string(Engine::NameOf(failure->error)), failure->reason, {}});
}

}  // namespace

// The other providers keep references to context, so it has to stay the first member: members are
// built in the order of their declaration, not of this list.
Store::Store(IPlatformNetworking& networking, ServiceClient::Gate gate, Analytics::IAnalytics& analytics,
             Purchases::Purchases& purchases, const PlatformIdentity& game, StoreOptions options,
             PlatformLogger logger)
    : context{StoreClient(networking, std::move(gate)), AnalyticsSender(analytics), logger,
              Completed(std::move(options), logger)},
      purchases(purchases),
      payments(context, purchases, game) {}

Task<Result<>> Store::Initialize() {
    // A caller who comes during a start gets the task that is already running. After a finished
    // one, failed or not, Start runs again and decides itself whether anything is left to do.
    if (!starting || starting->IsDone()) starting = Start();
    return *starting;
}

Task<Result<>> Store::Start() {
    // Both halves must be there. If only the payment failed last time, the next call fetches the
    // content again and gives the payment another try.
    if (isInitialized && purchases.IsInitialized()) co_return Result<>();
    // There is no hurry: the game is played all the same.
    if (const Result<> fetched = co_await Fetch(PlatformNetworkingOptions::Untiring()); !fetched) {
        context.logger.LogError(
            fetched.error(),
            "[Store] Failed to initialize the Store service because the Store content could not be fetched");
        co_return fetched;
    }
    // Comes after the fetch because the payment is told the SKUs of the cached content. If it
    // fails, isInitialized still becomes true, so Initialize can return an error while
    // IsInitialized() says true.
    const Result<> started = co_await StartPayment();
    // All that costs no money is sold nevertheless.
    isInitialized = true;
    if (started) context.logger.LogInfo("[Store] Store service was successfully initialized");
    co_return started;
}

Task<Result<>> Store::StartPayment() {
    if (purchases.IsInitialized()) co_return Result<>();
    PurchasesOptions wanted{.startPurchaseTimeout = context.game.startPurchaseTimeout};
    for (const ProductSku& sku : context.cache.Content().productSkus) {
        wanted.productConfigs.push_back({sku.sku, sku.nonConsumable ? ProductType::NonConsumableInAppPurchase
                                                                    : ProductType::ConsumableInAppPurchase});
    }
    if (const Result<> started = co_await purchases.Initialize(std::move(wanted), {"store"}); !started) {
        context.logger.LogError(started.error(), "[Store] Purchases initialization failed.");
        co_return PaymentFailure(started.error());
    }
    // The list has prices only once the payment has started. They are keyed by SKU, since that is
    // how the cache matches them to products; several products may share one.
    std::map<std::string, LocalizedPrice> prices;
    for (const Purchases::Product& product : purchases.GetProductsList())
        prices[product.sku] = {product.sku, product.price, product.priceValue, product.currencyCode};
    context.cache.SetLocalizedPrices(std::move(prices));
    co_return Result<>();
}

Task<Result<>> Store::Fetch(StoreClient::Patience patience) {
    // A failed answer returns before the cache is touched, so what was known before stays on sale.
    // Faulty products are merely logged, and the rest is taken.
    Result<ReadContent> answer = co_await context.client.RequestStoreContent(patience);
    if (!answer) co_return answer.error();
    for (const std::string& fault : answer->faults)
        context.logger.LogError("[Store] A product can't be sold: {0}", fault);
    context.cache.SetContent(std::move(answer->content));
    // Told from the cache, after the content was moved there; answer->content is empty-handed by
    // now.
    context.analytics.StoreContentUpdated(context.cache.Content());
    co_return Result<>();
}

Result<> Store::AssertInitialized() const {
    if (isInitialized) return {};
    // Only chooses the wording of the log. Callers get NotInitialized in both cases.
    const bool isUnderWay = starting && !starting->IsDone();
    context.logger.LogError(
        isUnderWay ? "[Store] You're trying to access a Store feature but the Store is initializing"
                   : "[Store] You're trying to access a Store feature but the Store is not "
                     "initialized yet.");
    return Failure(Errors::NotInitialized);
}

Task<Result<>> Store::RequestStoreContent() {
    if (const Result<> ready = AssertInitialized(); !ready) co_return ready;
    const Result<> fetched = co_await Fetch({});
    // If the phone's payment couldn't start before, it may now.
    if (fetched && starting->IsDone()) starting = StartPayment();
    co_return fetched;
}

std::vector<Order> Store::GetPendingOrders() const {
    // Before the start this gives an empty list, just as when nothing is owed; the log tells the
    // two apart.
    return AssertInitialized() ? context.cache.pendingOrders.All() : std::vector<Order>();
}

Task<Result<std::vector<Order>>> Store::RequestPendingOrders() {
    if (const Result<> ready = AssertInitialized(); !ready) co_return ready.error();
    Result<PendingOrders> answer = co_await context.client.RequestPendingOrders();
    if (!answer) co_return answer.error();
    context.cache.pendingOrders = std::move(answer).value();
    co_return context.cache.pendingOrders.All();
}

Task<Result<std::vector<Order>>> Store::ClaimPendingOrders() {
    if (const auto answer = co_await RequestPendingOrders(); !answer) co_return answer.error();
    // A copy, because another request may replace the cached orders while the claims are awaited.
    // Orders paid with currencies of the game aren't claimed here, nor are they in the list that
    // is returned.
    std::vector<IapOrder> orders = context.cache.pendingOrders.iapOrders;
    std::vector<Task<Result<Content>>> claiming;
    for (IapOrder& order : orders) {
        claiming.push_back(claims.ClaimProductOrder(order, true));
        order.isClaimed = context.game.contentGiver->IsKept(order.transactionId);
    }
    Exception firstFailure;
    // Each claim is awaited even after one has failed. Of three claims where the second and third
    // fail, the first is still completed and the second's error is returned.
    for (const Task<Result<Content>>& one : claiming) {
        const Result<Content> claimed = co_await one;
        if (!claimed && !firstFailure) firstFailure = claimed.error();
    }
    if (firstFailure) co_return firstFailure;
    co_return std::vector<Order>(orders.begin(), orders.end());
}

Task<Result<Content>> Store::Buy(PurchaseParams params) {
    if (const Result<> ready = AssertInitialized(); !ready) co_return ready.error();
    // Looked up in the cache alone, so an unknown id is refused without asking the service.
    const Product* const product = context.cache.Content().Find(params.productId);
    if (!product) co_return Failure(Errors::ProductNotFound);
    co_return co_await attempts.BuyProduct(*product, std::move(params));
}

Task<Result<Content>> Store::Buy(Product product, PurchaseParams params) {
    if (const Result<> ready = AssertInitialized(); !ready) co_return ready.error();
    if (product.source != Product::liveOffers) {
        context.logger.LogError(
            "[Store] The product source is unsupported. The Store only accepts offers from {0}.",
            std::string(Product::liveOffers));
        co_return Failure(Errors::UnrecognizedSource);
    }
    // A mismatch is no refusal: the offer that was passed in is what gets bought, and
    // params.productId doesn't change that.
    if (params.productId != product.id)
        context.logger.LogWarning("[Store] The offer is another product than the one that was asked for: {0}",
                                  product.id);
    co_return co_await attempts.BuyProduct(std::move(product), std::move(params));
}

}  // namespace Store
}  // namespace Vuderaz::Platform
