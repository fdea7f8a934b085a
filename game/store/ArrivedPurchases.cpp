#include "game/store/ArrivedPurchases.h"

#include "game/server/ServerWrapper.h"
#include "game/store/PurchaseDialogs.h"
#include "game/store/Shop.h"

namespace Game {

void ArrivedPurchases::FirstFrame() {
    const Engine::Handle<ArrivedPurchases> self(*this);
    const auto settle = [](ServerStatus status) {
        if (status != ServerStatus::Connected) return;
        Shop::Instance().RefreshStoreContent();
        StoreControlBase::SolvePendingOrders();
    };
    settle(ServerWrapper::Instance().Status());
    // Home may begin while the line is broken.
    ServerWrapper::Instance().OnServerStatusChange.Subscribe(self, settle);
    Shop::Instance().paymentArrived.Subscribe(self, [] { StoreControlBase::SolvePendingOrders(); });
}

bool ArrivedPurchases::IsDue() const {
    const Shop& shop = Shop::Instance();
    return !shop.arrived.Get().empty() && shop.IsReady();
}

Engine::Routine ArrivedPurchases::Show() {
    Shop& shop = Shop::Instance();
    const Shop::Arrival arrival = shop.arrived.Get().front();
    const Shop::Product* const known = shop.Find(arrival.productId);
    // The shop may have it no more.
    Shop::Product product = known ? *known : Shop::Product{.id = arrival.productId};
    product.content = arrival.content;
    const Engine::Handle<Popup> dialog(
        PurchaseDialogs::Tell(StoreProduct(std::move(product)), PurchaseResult::Done));
    co_await Popup::UntilClosed(dialog);
    // None is left if another player has begun meanwhile.
    shop.arrived.Change([](std::vector<Shop::Arrival>& all) {
        if (!all.empty()) all.erase(all.begin());
    });
}

}  // namespace Game
