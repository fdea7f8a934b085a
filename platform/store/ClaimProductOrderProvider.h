#pragma once

#include "platform/store/StoreContext.h"

namespace Vuderaz::Platform::Store {

// Tells the service that the player has what an order holds, once they can't lose it any more. One that
// didn't get so far before is handed over first.
class ClaimProductOrderProvider {
public:
    explicit ClaimProductOrderProvider(StoreContext& store) : store(store) {}

    // What the order holds, also where its claim has to wait: it is pending until then. Errors tell the SKU,
    // the product and the payment in their metadata.
    Engine::Task<Result<Content>> ClaimProductOrder(IapOrder order, bool deliverContent);

private:
    Engine::Task<Result<Content>> Claim(IapOrder order, Result<> delivered);
    Engine::Task<> End(IapOrder order, Engine::Task<Result<Content>> claiming,
                       Engine::Completion<Result<Content>> ended);
    Result<> Deliver(const IapOrder& order) const;
    Exception Fail(const IapOrder& order, const char* code, const char* message, const std::string& reason,
                   const std::string& internalCode) const;

    StoreContext& store;
};

}  // namespace Vuderaz::Platform::Store
