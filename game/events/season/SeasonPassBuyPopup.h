#pragma once

#include <functional>

#include "game/scenes/Popup.h"
#include "game/store/CardSource.h"
#include "game/ui/GenericTimer.h"

namespace Game {

// Tells what the season pass brings, and what it costs.
class SeasonPassBuyPopup : public Popup {
public:
    static auto Fields() {
        using Self = SeasonPassBuyPopup;
        return Popup::Fields() + Engine::Members<&Self::timer, &Self::price, &Self::moves>();
    }
    static auto Operations() { return Popup::Operations() + Engine::Members<&SeasonPassBuyPopup::Buy>(); }

    // What is sold to the player; none once they have it, or while the shop is closed.
    static std::optional<StoreProduct> Product();
    // Where the player has found it, for analytics. After a lost level it brings some moves as well.
    enum class Place { Season, Shop, LostLevel };
    static void Offer(Place place, std::function<void()> buy);

    void Buy();

    void FirstFrame() override;

private:
    Engine::Handle<GenericTimer> timer;
    Engine::Handle<Engine::Label> price;
    Engine::Handle<Engine::SceneObject> moves;
    bool bringsMoves = false;
    std::function<void()> buy;
};

// Puts the pass among the cards of the shop, where it is seen while a season is on.
class SeasonPassCard : public CardSource {
public:
    static auto Fields() { return Engine::Members<&SeasonPassCard::bringsMoves>(); }

    void AddCards(const ShelfOfCards& shelf) override;
    void EveryFrame() override;

private:
    bool bringsMoves = false;
    Engine::Handle<ProductCard> added;
};

}  // namespace Game
