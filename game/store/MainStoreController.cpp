#include "game/store/MainStoreController.h"

#include "engine/core/Clock.h"
#include "game/level/popups/ContinuePopup.h"
#include "game/scenes/BaseScene.h"
#include "game/server/TicketShop.h"
#include "game/state/GlobalManager.h"
#include "game/store/ProductList.h"
#include "protocol/reward.pb.h"

namespace Game {
namespace {

// The shop's name in analytics.
constexpr const char* mainStore = "MainStore";

}  // namespace

using Engine::Handle;
using Engine::Task;

void MainStoreController::WhenCreated() {
    StoreControlBase::WhenCreated();
    const GlobalManager& game = GlobalManager::Instance();
    offersForLevel->SetTokens(game.playerData.matchLevel.Get());
    // Who plays rounds is at no level.
    offersForLevel->Object().SetActive(!game.round);
    freeTickets->SetActive(!TicketShop::CanEnterLevel());
    ShowProducts();
    CelebrateTheFirstOfTheDay();
    onOpen.AddListener([this] { report.Opened("OpenBuyPage", Origin()); });
    onClose.AddListener([this] { report.Closed("ExitBuyPage"); });
}

void MainStoreController::ShowProducts() {
    const std::string looks = "store/cards";
    const auto buy = [this](ProductCard& card) { OnPurchaseAttempted(this, card); };
    const ShelfOfCards open{*products, looks, buy, lateProducts}, folded{*moreProducts, looks, buy, {}};
    for (CardSource* source : Object().GetAllInChildren<CardSource>(true)) source->AddCards(open);

    constexpr std::size_t cardsAtFirst = 3;
    // True of all that is always on sale.
    constexpr float bestValue = 39.99f;
    bool isBestShown = false;
    for (const char* section : {"special_bundle", "bundle", "currencies"}) {
        for (const StoreProduct& product : ProductsIn(section)) {
            ProductCard& card = (products->Children().size() < cardsAtFirst ? open : folded).Add(product);
            const auto& price = product.sold.localizedPrice;
            if (isBestShown || !price || price->priceValue <= bestValue) continue;
            isBestShown = true;
            card.ShowTag();
        }
    }
    moreOffersButton->SetActive(!moreProducts->Children().empty());
}

void MainStoreController::ToggleAllOffers() {
    const bool isOpen = !moreProducts->IsActiveSelf();
    moreProducts->SetActive(isOpen);
    moreOffersText->SetText(isOpen ? "less_offers" : "more_offers");
    moreOffersArrow->SetLocalEulerAngles({0, 0, isOpen ? 90.f : -90.f});
}

void MainStoreController::LeadToCoins() {
    ToggleAllOffers();
    constexpr float plate = 300;
    for (const ProductCard* card : list->Object().GetAllInChildren<ProductCard>()) {
        const StoreProduct& product = card->Product();
        if (product.type != StoreProduct::Type::Currency) continue;
        if (product.currencies.empty() || product.currencies.front().kind != protos::AWARD_COINS) continue;
        return list->ScrollToTopOf(card->Object(), plate, 0.8f, Engine::Easing::InOutQuad);
    }
}

void MainStoreController::CelebrateTheFirstOfTheDay() {
    const Engine::Clock& clock = Engine::Clock::Current();
    const bool isFirst = clock.ToLocal(celebratedAt.Get()).Date() != clock.LocalNow().Date();
    if (isFirst) celebratedAt.Set(clock.UtcNow());
    firstOfTheDay->SetActive(isFirst);
}

// The shop may be closed while the player decides.
Task<> MainStoreController::OnPurchaseAttempted(Handle<MainStoreController> self, Handle<ProductCard> card) {
    const StoreProduct product = card->Product();
    self->report.Attempted(product);
    const PurchaseResult result = co_await Buy(product, mainStore, self->report.Place());
    if (result == PurchaseResult::SoldOut && card) card->Object().Destroy();
    if (result != PurchaseResult::Done || !self) co_return;
    self->report.Bought();
    self->Close();
}

std::string MainStoreController::Origin() const {
    for (const Popup* open : Scene<BaseScene>().Popups().CurrentPopups()) {
        if (dynamic_cast<const Rivoze::Source::Match3::ContinuePopup*>(open)) return "ViewExtraMovesStore";
    }
    return mainStore;
}

}  // namespace Game
