#include "platform/store/ClaimProductOrderProvider.h"

#include "platform/store/StoreError.h"

namespace Vuderaz::Platform::Store {

using Engine::Task;

Exception ClaimProductOrderProvider::Fail(const IapOrder& order, const char* code, const char* message,
                                          const std::string& reason, const std::string& internalCode) const {
    const Error error{code,
                      message,
                      {{"Message", reason},
                       {"InternalCode", internalCode},
                       {"SKU", order.sku},
                       {"ProductID", order.productId},
                       {"TransactionID", order.transactionId},
                       {"OrderID", order.id}}};
    store.analytics.ClaimProductOrderFailed(order, error);
    return Failure(error);
}

Result<> ClaimProductOrderProvider::Deliver(const IapOrder& order) const {
    if (!order.content) return Engine::MakeError("content is null");
    Content content = EnrichContentWithPurchase(*order.content, order);
    if (const std::string* const sold = content.metadata.Find(soldContent)) {
        if (const Result<Content> shown = FromJson<Content>(*sold)) {
            content.currencies = shown->currencies;
            content.items = shown->items;
        }
    }
    return store.game.contentGiver->Give(content);
}

Task<Result<Content>> ClaimProductOrderProvider::ClaimProductOrder(IapOrder order, bool deliverContent) {
    const Engine::Completion<Result<Content>> ended;
    const Result<> delivered = deliverContent ? Deliver(order) : Result<>();
    if (delivered && !store.game.contentGiver->IsKept(order.transactionId)) {
        ended.TrySet(order.content.value_or(Content()));
    } else {
        End(order, Claim(order, delivered), ended);
    }
    return ended.Task();
}

Task<> ClaimProductOrderProvider::End(IapOrder order, Task<Result<Content>> claiming,
                                      Engine::Completion<Result<Content>> ended) {
    const Result<Content> claimed = co_await claiming;
    // Whoever has waited tells of the purchase before this is told, the last of it.
    ended.TrySet(claimed);
    if (claimed) store.analytics.ClaimProductOrderSucceeded(order);
}

Task<Result<Content>> ClaimProductOrderProvider::Claim(IapOrder order, Result<> delivered) {
    store.logger.LogDebug("[Store] Claiming ProductOrder: TransactionID: {0}, SKU: {1}, ProductID: {2}",
                          order.transactionId, order.sku, order.productId);
    store.analytics.ClaimProductOrderStarted(order);
    if (!delivered && !order.content) {
        co_return Fail(order, "400", "OrderClaimingFailedToDeliverNullContent",
                       Engine::Describe(delivered.error()), "content received to be claimed is null");
    }
    if (!delivered) {
        co_return Fail(order, "500", "OrderClaimingFailedToDeliverContent",
                       Engine::Describe(delivered.error()), "");
    }
    Result<Content> claimed = co_await store.client.ClaimProductOrder(order);
    if (!claimed) {
        const auto* failure = Engine::ErrorAs<StoreError>(claimed.error());
        co_return Fail(order, "500", Errors::claimFailed, Engine::Describe(claimed.error()),
                       failure ? failure->error.code : "");
    }
    co_return claimed;
}

}  // namespace Vuderaz::Platform::Store
