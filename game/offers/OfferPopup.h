#pragma once

#include "game/offers/OfferDisplay.h"
#include "game/scenes/Popup.h"
#include "game/store/MainStoreController.h"
#include "game/store/StoreReport.h"

namespace Game {

// The dialog of an offer, in which one of its products can be bought. It goes when its time is over.
class OfferPopup : public Popup {
public:
    static auto Fields() {
        return Popup::Fields() + Engine::Members<&OfferPopup::rule, &OfferPopup::display>();
    }

    // There may be none any more.
    bool CanOpen() const override;

    // Opened from its card in the shop, which closes after a purchase; or, without one, from the small shop
    // below a lost level.
    void FoundIn(Engine::Handle<MainStoreController> newShop);

    void WhenCreated() override;

private:
    void PurchaseProduct(const StoreProduct& product);
    static Engine::Task<> Purchase(StoreProduct product, std::string origin, StoreReport report,
                                   Engine::Handle<MainStoreController> shop);

    Engine::Handle<MainStoreController> shop;
    std::string origin;  // of purchases, for analytics
    StoreReport report;
    bool isBuying = false;
    std::string rule;
    Engine::Handle<OfferDisplay> display;
};

}  // namespace Game
