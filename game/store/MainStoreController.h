#pragma once

#include <string>

#include "engine/ui/ScrollView.h"
#include "game/state/Stored.h"
#include "game/store/CardSource.h"
#include "game/store/StoreControlBase.h"
#include "game/store/StoreReport.h"
#include "localization/LocalizedText.h"

namespace Game {

// The shop. A few cards are open, and a button shows the others.
class MainStoreController : public StoreControlBase {
public:
    static auto Fields() {
        using Self = MainStoreController;
        return Popup::Fields() +
               Engine::Members<&Self::list, &Self::offersForLevel, &Self::products, &Self::moreProducts,
                               &Self::lateProducts, &Self::moreOffersButton, &Self::moreOffersText,
                               &Self::moreOffersArrow, &Self::firstOfTheDay, &Self::freeTickets>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&MainStoreController::ToggleAllOffers>();
    }

    void ToggleAllOffers();
    // For who looks for coins: the cheapest pack of them comes first in sight.
    void LeadToCoins();

    void WhenCreated() override;

private:
    void ShowProducts();
    void CelebrateTheFirstOfTheDay();
    static Engine::Task<> OnPurchaseAttempted(Engine::Handle<MainStoreController> self,
                                              Engine::Handle<ProductCard> card);
    // Who lacks tickets for more moves comes here from a level.
    std::string Origin() const;

    Engine::Handle<Engine::ScrollView> list;
    Engine::Handle<Vuderaz::Localization::LocalizedText> offersForLevel, moreOffersText;
    Engine::Handle<Engine::SceneObject> products, moreProducts, lateProducts, moreOffersButton,
        moreOffersArrow;
    // Shown when the shop opens for the first time on a day.
    Engine::Handle<Engine::SceneObject> firstOfTheDay;
    // When there are some for nothing; shown to who can't pay the next level.
    Engine::Handle<Engine::SceneObject> freeTickets;
    Stored<Engine::DateTime> celebratedAt{"storeSpecialAnimationSeen"};
    StoreReport report;
};

}  // namespace Game
