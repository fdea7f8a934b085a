#pragma once

#include "platform/store/StoreContext.h"

namespace Vuderaz::Platform::Store {

// Tells the service that the player has what an order holds. One that didn't get so far before is handed over
// first.
class ClaimProductOrderProvider {
public:
    explicit ClaimProductOrderProvider(StoreContext& store) : store(store) {}

    // What the order holds. Errors tell the SKU, the product and the payment in their metadata.
    Engine::Task<Result<Content>> ClaimProductOrder(IapOrder order, bool deliverContent);

private:
    Engine::Task<Result<Content>> Claim(IapOrder order, bool deliverContent);
    Engine::Task<> End(IapOrder order, Engine::Task<Result<Content>> claiming,
                       Engine::Completion<Result<Content>> ended);
    Result<> Deliver(const IapOrder& order) const;
    Exception Fail(const IapOrder& order, const char* code, const char* message, const std::string& reason,
                   const std::string& internalCode) const;

    StoreContext& store;
};

}  // namespace Vuderaz::Platform::Store
