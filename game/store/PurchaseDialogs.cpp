/*
 * Opens and closes the popups of a purchase on whatever scene is current; without a scene nothing
 * opens, and callers get null or a false answer. A purchase puts up the waiting popup first, may
 * ask for a trial payment meanwhile, and ends with at most one popup that tells the result. The
 * handle to the waiting popup is shared between these calls: Wait sets it, and AskToPay reads it
 * to see whether the buyer is still there.
 */
#include "game/store/PurchaseDialogs.h"

#include <algorithm>

#include "game/level/LevelEntryScene.h"
#include "game/store/ProductCard.h"
#include "game/store/Shop.h"
#include "game/store/TrialPayment.h"
#include "game/ui/TextPopup.h"

namespace Game {
namespace {

BaseScene* Scene() { return BaseScene::CurrentScene.Get(); }

// The beginning of a text's keys.
const char* KeyOf(PurchaseResult result) {
    switch (result) {
        case PurchaseResult::Canceled: return "purchase_canceled";
        case PurchaseResult::Pending: return "purchase_pending";
        case PurchaseResult::SoldOut: return "purchase_sold_out";
        // Tell returns before it asks for the key of Done, Busy or OutOfTickets, so only Failed
        // ends here.
        default: return "purchase_failed";
    }
}

}  // namespace

Popup* PurchaseDialogs::Wait() {
    Popup* const dialog = Scene() ? Scene()->OpenPopup("store/Wait") : nullptr;
    // Set even when nothing could open, so that the popup of an earlier purchase isn't taken for
    // this one's.
    waiting = dialog;
    return dialog;
}

Popup* PurchaseDialogs::Tell(const StoreProduct& product, PurchaseResult result) {
    // What a season pass has brought is seen in the season.
    const bool isSeen = result == PurchaseResult::Done && product.type == StoreProduct::Type::SeasonPass;
    if (!Scene() || isSeen || result == PurchaseResult::Busy) return nullptr;
    if (result == PurchaseResult::OutOfTickets) {
        // Only this scene has the menu. Elsewhere nothing opens, and null is returned either way,
        // so the caller has no popup to wait for.
        auto* const scene = dynamic_cast<Rivoze::Source::Match3::LevelEntryScene*>(Scene());
        if (scene) scene->OpenOutOfTicketsMenu();
        return nullptr;
    }
    if (result == PurchaseResult::Done) {
        return Scene()->OpenPopup<Popup>("store/PurchaseDone", [&](const Popup& dialog) {
            dialog.Object().GetInChildren<ProductCard>(true)->Show(product);
        });
    }
    return Scene()->OpenPopup<TextPopup>("store/PurchaseFailed", [&](TextPopup& dialog) {
        const std::string key = KeyOf(result);
        // Canceled, for instance, reads "purchase_canceled_title" and "purchase_canceled_message".
        dialog.title->SetText(key + "_title");
        dialog.text->SetText(key + "_message");
    });
}

Engine::Task<bool> PurchaseDialogs::AskToPay(std::string price) {
    const Engine::Completion<bool> answer;
    const auto setUp = [&](TrialPayment& dialog) {
        dialog.price->SetTokens(price);
        // The handlers outlive this call, so each holds its own copy of the completion. The first
        // answer stands: once paid, the popup's going doesn't turn it into false.
        dialog.onPaid.Subscribe([answer] { answer.TrySet(true); });
        dialog.onGone.Subscribe([answer](Popup&) { answer.TrySet(false); });
    };
    // Who was in the shop may be out of it by now: home was loaded anew when its servers were back.
    const bool hasLeft = Shop::Instance().purchases.AnyOut() && !waiting;
    // With no popup there is nobody to answer, so the task gets its false here; otherwise the
    // purchase would wait on it without end.
    if (hasLeft || !Scene() || !Scene()->OpenPopup<TrialPayment>("store/TrialPayment", setUp))
        answer.TrySet(false);
    return answer.Task();
}

Popup* PurchaseDialogs::AskingToPay() {
    if (!Scene()) return nullptr;
    const auto& open = Scene()->Popups().CurrentPopups();
    const auto asking = std::ranges::find_if(
        open, [](const Popup* dialog) { return dynamic_cast<const TrialPayment*>(dialog) != nullptr; });
    return asking == open.end() ? nullptr : *asking;
}

void PurchaseDialogs::StopAskingToPay() {
    // Does nothing when no such popup is open, so a purchase may call it at its end however it was
    // paid.
    if (Popup* const asking = AskingToPay()) asking->Close();
}

}  // namespace Game
