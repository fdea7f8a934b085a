#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "game/state/Stored.h"
#include "game/store/CardSource.h"
#include "game/store/StoreControlBase.h"
#include "localization/LocalizedText.h"

namespace Game {

// The shop. A few cards are open, and a button shows the others.
class MainStoreController : public StoreControlBase {
public:
    static auto Fields() {
        using Self = MainStoreController;
        return Popup::Fields() + Engine::Members<&Self::offersForLevel, &Self::products, &Self::moreProducts,
                                                 &Self::moreOffersButton, &Self::moreOffersText,
                                                 &Self::moreOffersArrow, &Self::firstOfTheDay>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&MainStoreController::ToggleAllOffers>();
    }

    void ToggleAllOffers();

    void WhenCreated() override;

private:
    void ShowProducts();
    void CelebrateTheFirstOfTheDay();
    static Engine::Task<> OnPurchaseAttempted(Engine::Handle<MainStoreController> self,
                                              Engine::Handle<ProductCard> card);
    void Report(const std::string& event, Vuderaz::Platform::TextMap parameters) const;
    // Who lacks tickets for more moves comes here from a level.
    std::string Origin() const;

    Engine::Handle<Vuderaz::Localization::LocalizedText> offersForLevel, moreOffersText;
    Engine::Handle<Engine::SceneObject> products, moreProducts, moreOffersButton, moreOffersArrow;
    // Shown when the shop opens for the first time on a day.
    Engine::Handle<Engine::SceneObject> firstOfTheDay;
    Stored<Engine::DateTime> celebratedAt{"storeSpecialAnimationSeen"};
    // What was pressed last, and whether it is the player's.
    std::optional<StoreProduct> attemptedPurchase;
    bool isBought = false;
};

}  // namespace Game
