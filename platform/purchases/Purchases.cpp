#include "platform/purchases/Purchases.h"

#include <charconv>

#include "engine/core/Clock.h"
#include "engine/core/Uuid.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/JsonText.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/purchases/DesktopBilling.h"
#include "platform/store/Store.h"

namespace Vuderaz::Platform {
namespace {

Engine::Task<> Begin(Purchases::Purchases& purchases, PurchasesOptions options, PlatformLogger logger) {
    if (const Result<> started = co_await purchases.Initialize(std::move(options), {}); !started) {
        co_return logger.LogError("Purchases initialization failed. Error={0}",
                                  Engine::Describe(started.error()));
    }
    logger.LogInfo("Purchases initialization succeeded.");
}

}  // namespace

VuderazPlatformBuilder& VuderazPlatformBuilder::WithPurchases(PurchasesOptions wanted) {
    return With(ServicePlace::Purchases, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        const PlatformLogger& logger = platform.Get<PlatformLogger>();
        if (platform.Find<Store::Store>())
            return logger.LogWarning("PurchasesOptions will be ignored because StoreOptions are set.");
        if (!platform.Find<Analytics::IAnalytics>()) return;
        Begin(Purchases::AddPurchases(platform), wanted, logger);
    });
}

namespace Purchases {
namespace {

using Engine::Task;

constexpr const char* productsKey = "com.platform.purchases.cache.products";

// Others group thousands.
float ReadPrice(std::string text) {
    std::erase(text, ',');
    std::erase(text, ' ');
    float value = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), value);
    return read.ec == std::errc() ? value : 0;
}

}  // namespace

Purchases::Purchases(IAndroidNativeBridge& native, PlatformIdentification& identification,
                     Analytics::IAnalytics& analytics, PlatformLogger logger)
    : binding(native, logger),
      identification(identification),
      analytics(analytics),
      logger(std::move(logger)) {
    const Engine::Handle<Purchases> self(*this);
    binding.PendingPurchaseSucceeded.Subscribe(
        self, [this](const Purchase& purchase) { PendingPurchaseSucceeded.Tell(purchase); });
    binding.PaymentOk.Subscribe(self, [this](const Purchase& purchase) { PaymentSucceeded.Tell(purchase); });
}

Exception Purchases::Fail(PurchaseErrorType type, const std::string& reason) const {
    logger.LogError("[Purchases] A problem occured :{0} reason: {1}", std::string(Engine::NameOf(type)),
                    reason);
    return Engine::MakeError<PurchaseError>(type, reason);
}

void Purchases::TellStart(const char* name, TextMap parameters) const {
    analytics.SendEvent(std::string("purchases:Flow") + name, parameters);
}

Task<Result<>> Purchases::Initialize(PurchasesOptions options, std::vector<std::string> enabledServices) {
    const auto tell = options.initialized ? options.initialized : [](const Result<>&) {};
    if (isInitialized) {
        const Result<> again =
            Fail(PurchaseErrorType::AlreadyInitialized,
                 "Sdk was already initialized, please check if it was not initialized in other sdk");
        tell(again);
        co_return again;
    }
    const std::string flow = Engine::NewUuid();
    const auto now = [] { return Engine::Clock::Current().UtcNow().UnixMilliseconds(); };
    initStartTime = now();
    TellStart("Start_InitializationStarted", {{"purchasesFlowId", flow}});
    const Result<> started = co_await Start(std::move(options), std::move(enabledServices));
    TextMap told{{"purchasesFlowId", flow},
                 {"initStartTime", std::to_string(initStartTime)},
                 {"initFinishTime", std::to_string(now())},
                 {"totalElapsedTime", std::to_string(now() - initStartTime)}};
    if (const auto* failure = Engine::ErrorAs<PurchaseError>(started.error())) {
        told.Set("errorCode", std::string(Engine::NameOf(failure->error)));
        told.Set("errorReason", failure->reason);
    }
    TellStart(started ? "End_InitializationSucceeded" : "End_InitializationFailed", std::move(told));
    tell(started);
    co_return started;
}

Task<Result<>> Purchases::Start(PurchasesOptions options, std::vector<std::string> enabledServices) {
    for (const ProductConfiguration& product : options.productConfigs) products[product.sku] = product;
    const Task<Result<>> starting =
        binding.Initialize(options.productConfigs, enabledServices, identification.DeviceId());
    if (const Result<> started = co_await starting; !started) co_return started;
    isInitialized = true;
    const auto tellPlayer = [this](const PlatformPlayer& player) { binding.SetPlayerId(player.AccountId()); };
    tellPlayer(identification.Player());
    identification.PlayerUpdated.Subscribe(Engine::Handle(*this), tellPlayer);
    Engine::PreferenceStore::Current().Set(productsKey, ToJson(GetProductsList()));
    binding.SetPayload(options.customMetadata);
    defaultMetadata = std::move(options.customMetadata);
    co_return Result<>();
}

Task<Result<Purchase>> Purchases::Buy(PurchaseParams params, std::string replacedSku) {
    const auto product = products.find(params.sku);
    if (product == products.end()) {
        co_return Fail(
            PurchaseErrorType::ProductNotLoaded,
            "The SKU '" + (params.sku.empty() ? "Null SKU" : params.sku) + "' was not initialized.");
    }
    if (isProcessingPurchase)
        co_return Fail(PurchaseErrorType::PaymentFailed, "There is already a purchase in progress");
    isProcessingPurchase = true;
    TextMap payload = defaultMetadata;
    for (const auto& [key, value] : params.customMetadata) payload.Set(key, value);
    binding.SetPayload(payload);
    const bool isSubscription = product->second.productType == ProductType::Subscription;
    const Task<Result<Purchase>> buying =
        isSubscription ? binding.BuySubscription(params, replacedSku) : binding.BuyProduct(params);
    Result<Purchase> bought = co_await buying;
    isProcessingPurchase = false;
    binding.SetPayload(defaultMetadata);
    co_return bought;
}

Task<Result<std::vector<Purchase>>> Purchases::RestorePurchases() {
    if (isInitialized) return binding.RestorePurchases();
    TellStart("Start_NotInitialized",
              {{"initStartTime", std::to_string(initStartTime)}, {"method", "RestorePurchases"}});
    return [](Exception failure) -> Task<Result<std::vector<Purchase>>> {
        co_return failure;
    }(Fail(PurchaseErrorType::NotInitialized, "The sdk was not initialized"));
}

std::vector<Product> Purchases::GetProductsList() {
    if (!isInitialized) {
        const std::string kept = Engine::PreferenceStore::Current().Get(productsKey, "");
        const auto known = FromJson<std::vector<Product>>(kept.empty() ? "[]" : kept);
        return known ? *known : std::vector<Product>();
    }
    const std::string told = binding.GetProductsList();
    if (told.empty()) logger.LogError("Purchases: products list not found.");
    std::vector<Product> list;
    for (const std::string& one : PartsOf(told, '|')) {
        const std::vector<std::string> parts = PartsOf(one, ';');
        if (parts.size() < 5) continue;
        const auto configured = products.find(parts[1]);
        list.push_back({parts[1], parts[0], parts[2], ReadPrice(parts[4]), parts[3],
                        configured == products.end() ? ProductType() : configured->second.productType});
    }
    return list;
}

Task<Result<LoadedProducts>> Purchases::RequestProducts() {
    const Result<std::vector<std::string>> missing = co_await binding.RequestProducts();
    if (!missing) co_return missing.error();
    LoadedProducts loaded{GetProductsList(), *missing};
    Engine::PreferenceStore::Current().Set(productsKey, ToJson(loaded.products));
    co_return loaded;
}

Purchases& AddPurchases(VuderazPlatform& platform) {
    auto& identification = platform.Get<PlatformIdentification>();
    auto& billing = platform.Add<DesktopBilling>(
        Store::WebhookNotifier(platform.Get<IPlatformNetworking>(), identification.Game()),
        platform.File("billing.json"));
    return platform.Add<Purchases>(billing, identification, platform.Get<Analytics::IAnalytics>(),
                                   platform.Get<PlatformLogger>());
}

}  // namespace Purchases
}  // namespace Vuderaz::Platform
