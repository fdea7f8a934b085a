#include "game/store/PopupStore.h"

#include "engine/ui/UIExtensions.h"
#include "game/level/popups/ContinuePopup.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/store/ProductList.h"
#include "game/store/Shop.h"
#include "game/store/StoreControlBase.h"

namespace Game {

using Engine::Handle;
using Engine::Task;
using Rivoze::Source::Match3::ContinuePopup;

namespace {

constexpr const char* origin = "ViewExtraMoves";

void Report(const std::string& event, Vuderaz::Platform::TextMap parameters) {
    parameters.Set("location", origin);
    AnalyticsHandler::Instance().SendPlayerEvent(event, parameters);
}

}  // namespace

bool PopupStore::CanPayForMoves() const {
    const GlobalManager& game = GlobalManager::Instance();
    return game.playerData.tickets.Get() >= game.entryFee.GetContinueFee();
}

void PopupStore::WhenCreated() {
    const bool isOpen = Shop::Instance().IsReady() && !(onlyWithoutTickets && CanPayForMoves());
    if (isOpen) ShowProducts();
    if (cards->Children().empty()) return Object().SetActive(false);
    const int tickets = GlobalManager::Instance().playerData.tickets.Get();
    Report("ViewExtraMovesStore", {{"currentTickets", std::to_string(tickets)}});
}

void PopupStore::FirstFrame() {
    const Engine::Bounds own =
        Engine::UIExtensions::TransformBoundsTo(Engine::UiRect::Of(Object()), *panel->Object().Parent());
    const float top = own.center.y + own.size.y / 2;
    const float bottom = panel->Object().LocalPosition().y - panel->Size().y / 2;
    if (bottom < top) panel->SetAnchoredPosition(panel->AnchoredPosition() + Engine::Vec2{0, top - bottom});
}

void PopupStore::WhenDestroyed() {
    if (cards->Children().empty()) return;
    Report("ExitPopupStore", attemptedPurchase ? attemptedPurchase->GetAnalyticsParameters(isBought)
                                               : Vuderaz::Platform::TextMap());
}

void PopupStore::ShowProducts() {
    const ShelfOfCards shelf{*cards, "store/surface",
                             [this](ProductCard& card) { OnPurchaseAttempted(this, card); }};
    for (CardSource* source : Object().GetAllInChildren<CardSource>(true)) source->AddCards(shelf);
    if (CanPayForMoves()) return;
    for (const StoreProduct& product : ProductsForLostLevels()) shelf.Add(product);
}

Task<> PopupStore::OnPurchaseAttempted(Handle<PopupStore> self, Handle<ProductCard> card) {
    self->scrollRectCentralizer->DisableAutoscroll();
    const StoreProduct product = card->Product();
    self->attemptedPurchase = product;
    const Task<PurchaseResult> buying = StoreControlBase::Buy(product, origin);
    const PurchaseResult result = co_await buying;
    if (!self) co_return;
    const bool isBought = result == PurchaseResult::Done;
    self->isBought = isBought;
    // Who buys the season pass here gets the moves along with it.
    if (isBought && product.type == StoreProduct::Type::BattlePass) {
        if (auto* dialog = self->Object().GetInParents<ContinuePopup>()) dialog->Continue();
        co_return;
    }
    const bool isOver = result == PurchaseResult::SoldOut || (isBought && product.sold.IsOffer());
    if (!isOver || !card) co_return;
    card->Object().Destroy();
    co_await Engine::NextFrame();
    if (self) self->scrollRectCentralizer->Setup();
}

}  // namespace Game
