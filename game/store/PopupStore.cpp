#include "game/store/PopupStore.h"

#include "engine/ui/UIExtensions.h"
#include "game/level/popups/ContinuePopup.h"
#include "game/state/GlobalManager.h"
#include "game/store/ProductList.h"
#include "game/store/Shop.h"
#include "game/store/StoreControlBase.h"

namespace Game {

using Engine::Handle;
using Engine::Task;
using Rivoze::Source::Match3::ContinuePopup;

bool PopupStore::CanPayForMoves() const {
    const GlobalManager& game = GlobalManager::Instance();
    return game.playerData.tickets.Get() >= game.entryFee.GetContinueFee();
}

void PopupStore::WhenCreated() {
    const bool isOpen = Shop::Instance().IsReady() && !(onlyWithoutTickets && CanPayForMoves());
    if (isOpen) ShowProducts();
    if (cards->Children().empty()) return Object().SetActive(false);
    report.Opened("ViewExtraMovesStore", "ViewExtraMoves");
}

void PopupStore::FirstFrame() {
    const Engine::Bounds own =
        Engine::UIExtensions::TransformBoundsTo(Engine::UiRect::Of(Object()), *panel->Object().Parent());
    const float top = own.center.y + own.size.y / 2;
    const float bottom = panel->Object().LocalPosition().y - panel->Size().y / 2;
    if (bottom < top) panel->SetAnchoredPosition(panel->AnchoredPosition() + Engine::Vec2{0, top - bottom});
}

// Those whose time is over go by themselves.
void PopupStore::EveryFrame() {
    if (cards->Children().empty()) Object().SetActive(false);
}

void PopupStore::WhenDestroyed() {
    if (!report.Place().empty()) report.Closed("ExitPopupStore");
}

void PopupStore::ShowProducts() {
    const ShelfOfCards shelf{
        *cards, "store/surface", [this](ProductCard& card) { OnPurchaseAttempted(this, card); }, {}};
    for (CardSource* source : Object().GetAllInChildren<CardSource>(true)) source->AddCards(shelf);
    if (CanPayForMoves()) return;
    for (const StoreProduct& product : ProductsForLostLevels()) shelf.Add(product);
}

Task<> PopupStore::OnPurchaseAttempted(Handle<PopupStore> self, Handle<ProductCard> card) {
    self->scrollRectCentralizer->SetAutoscroll(false);
    const StoreProduct product = card->Product();
    self->report.Attempted(product);
    const PurchaseResult result = co_await StoreControlBase::Buy(product, self->report.Place());
    if (result == PurchaseResult::SoldOut && card) card->Object().Destroy();
    if (result != PurchaseResult::Done || !self) co_return;
    self->report.Bought();
    // Who buys the season pass here gets the moves along with it.
    auto* const dialog = self->Object().GetInParents<ContinuePopup>();
    if (product.type != StoreProduct::Type::SeasonPass || !dialog) co_return;
    GlobalManager::Instance().playerData.continueCount.Add(1);
    dialog->Continue();
}

}  // namespace Game
