#include "game/events/season/SeasonPassBuyPopup.h"

#include "game/events/season/SeasonPass.h"
#include "game/scenes/BaseScene.h"
#include "game/store/Shop.h"

namespace Game {

std::optional<StoreProduct> SeasonPassBuyPopup::Product() {
    const SeasonPass& pass = SeasonPass::Instance();
    const Shop::Product* sold = Shop::Instance().Find("season_pass");
    if (!sold || !pass.IsOn() || pass.HasPass()) return {};
    return StoreProduct(*sold);
}

void SeasonPassBuyPopup::Offer(Place place, std::function<void()> buy) {
    BaseScene::CurrentScene->OpenPopup<SeasonPassBuyPopup>(
        "events/SeasonPassBuy", [&](SeasonPassBuyPopup& dialog) {
            dialog.bringsMoves = place == Place::LostLevel;
            dialog.buy = [place, buy] {
                SeasonPass::Instance().foundAt = place == Place::Season ? "battlePassPopup"
                                                 : place == Place::Shop ? "Store"
                                                                        : "Match3";
                buy();
            };
        });
}

void SeasonPassBuyPopup::FirstFrame() {
    // Nobody pays for a season that is over.
    timer->Setup(SeasonPass::Instance().EndsAt(), [this] { Close(); });
    moves->SetActive(bringsMoves);
    if (const auto product = Product()) price->SetText(product->price);
}

void SeasonPassBuyPopup::Buy() {
    onClose.AddListener(buy);
    Close();
}

void SeasonPassCard::AddCards(const ShelfOfCards& shelf) {
    const auto product = SeasonPassBuyPopup::Product();
    if (!product) return;
    using Place = SeasonPassBuyPopup::Place;
    const Place place = bringsMoves ? Place::LostLevel : Place::Shop;
    added = shelf.Add(*product);
    added->onPurchase = [place, buy = shelf.onPurchase](ProductCard& card) {
        SeasonPassBuyPopup::Offer(place, [buy, tapped = Engine::Handle(card)] {
            if (tapped) buy(*tapped);
        });
    };
}

void SeasonPassCard::EveryFrame() {
    if (!added) return;
    const bool isOn = SeasonPass::Instance().IsOn();
    // The next season is often known in a moment. The strip below a lost level would show a gap until then.
    if (bringsMoves && !isOn) return added->Object().Destroy();
    added->Object().SetActive(isOn);
}

}  // namespace Game
