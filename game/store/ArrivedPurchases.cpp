#include "game/store/ArrivedPurchases.h"

#include "game/server/ServerWrapper.h"
#include "game/store/PurchaseDialogs.h"
#include "game/store/Shop.h"

namespace Game {

void ArrivedPurchases::FirstFrame() {
    if (ServerWrapper::Instance().Status() != ServerStatus::Connected) return;
    Shop::Instance().RefreshStoreContent();
    StoreControlBase::SolvePendingOrders();
    Shop::Instance().paymentArrived.Subscribe(Engine::Handle<ArrivedPurchases>(this),
                                              [] { StoreControlBase::SolvePendingOrders(); });
}

bool ArrivedPurchases::IsDue() const { return !Shop::Instance().arrived.empty(); }

Engine::Routine ArrivedPurchases::Show() {
    std::vector<std::string>& arrived = Shop::Instance().arrived;
    const std::string productId = arrived.front();
    arrived.erase(arrived.begin());
    const Shop::Product* const product = Shop::Instance().Find(productId);
    if (!product) co_return;
    const Engine::Handle<Popup> dialog(PurchaseDialogs::Tell(StoreProduct(*product), PurchaseResult::Done));
    co_await Popup::UntilClosed(dialog);
}

}  // namespace Game
