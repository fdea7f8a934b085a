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

bool ArrivedPurchases::IsDue() const { return !Shop::Instance().arrived.empty(); }

Engine::Routine ArrivedPurchases::Show() {
    std::vector<Shop::Product>& arrived = Shop::Instance().arrived;
    const StoreProduct product(arrived.front());
    arrived.erase(arrived.begin());
    const Engine::Handle<Popup> dialog(PurchaseDialogs::Tell(product, PurchaseResult::Done));
    co_await Popup::UntilClosed(dialog);
}

}  // namespace Game
