#pragma once

#include "game/store/CardSource.h"
#include "game/store/ScrollRectCentralizer.h"
#include "game/store/StoreReport.h"

namespace Game {

// The small shop below a lost level. It has what helps just now: bundles for whoever can't pay for more
// moves, and offers that are on.
class PopupStore : public Engine::Component {
public:
    static auto Fields() {
        using Self = PopupStore;
        return Engine::Members<&Self::cards, &Self::scrollRectCentralizer, &Self::onlyWithoutTickets,
                               &Self::panel>();
    }

    void WhenCreated() override;
    void FirstFrame() override;
    void EveryFrame() override;
    void WhenDestroyed() override;

private:
    bool CanPayForMoves() const;
    void ShowProducts();
    static Engine::Task<> OnPurchaseAttempted(Engine::Handle<PopupStore> self,
                                              Engine::Handle<ProductCard> card);

    Engine::Handle<Engine::SceneObject> cards;
    Engine::Handle<ScrollRectCentralizer> scrollRectCentralizer;
    // Stays away from whoever has enough.
    bool onlyWithoutTickets = false;
    // Moves up where there is too little room below it.
    Engine::Handle<Engine::UiRect> panel;
    StoreReport report;
};

}  // namespace Game
