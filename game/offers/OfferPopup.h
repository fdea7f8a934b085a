#pragma once

#include "game/offers/OfferDisplay.h"
#include "game/scenes/Popup.h"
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

    void WhenCreated() override;

private:
    void PurchaseProduct(const StoreProduct& product);
    static Engine::Task<> Purchase(StoreProduct product, StoreReport report);

    StoreReport report;
    bool isBuying = false;
    std::string rule;
    Engine::Handle<OfferDisplay> display;
};

}  // namespace Game
