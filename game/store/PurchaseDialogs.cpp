#include "game/store/PurchaseDialogs.h"

#include "game/level/LevelEntryScene.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/ui/GenericPopupWithText.h"
#include "localization/Localizer.h"

namespace Game {
namespace {

using Vuderaz::Localization::Localizer;

BaseScene* Scene() { return BaseScene::CurrentScene.Get(); }

const char* KeyOf(PurchaseResult result) {
    switch (result) {
        case PurchaseResult::Canceled: return "purchase_canceled";
        case PurchaseResult::Pending: return "purchase_pending";
        case PurchaseResult::SoldOut: return "purchase_sold_out";
        default: return "purchase_failed";
    }
}

}  // namespace

Popup* PurchaseDialogs::Wait() { return Scene() ? Scene()->OpenPopup("store/Wait") : nullptr; }

Popup* PurchaseDialogs::Tell(const StoreProduct& product, PurchaseResult result) {
    // What a season pass has brought is seen in the season.
    const bool isSeen = result == PurchaseResult::Done && product.type == StoreProduct::Type::BattlePass;
    if (!Scene() || isSeen || result == PurchaseResult::Busy) return nullptr;
    if (result == PurchaseResult::OutOfTickets) {
        auto* const scene = dynamic_cast<Rivoze::Source::LevelEntryScene*>(Scene());
        if (scene) scene->OpenOutOfTicketsMenu();
        return nullptr;
    }
    const bool isDone = result == PurchaseResult::Done;
    const std::string key = isDone ? "purchase_done" : KeyOf(result);
    return GenericPopupWithText::Tell(Localizer::Localize(key + "_title"),
                                      Localizer::Localize(key + "_message"),
                                      {{Localizer::Localize("got_it"), {}}});
}

Engine::Task<bool> PurchaseDialogs::AskToPay(std::string price) {
    const Engine::Completion<bool> answer;
    Popup* const dialog =
        Scene()
            ? GenericPopupWithText::Tell(
                  Localizer::Localize("trial_payment_title"), Localizer::Localize("trial_payment_message"),
                  {{Localizer::Localize("trial_payment_pay", price), [answer] { answer.TrySet(true); }},
                   {Localizer::Localize("cancel"), {}}})
            : nullptr;
    if (!dialog) {
        answer.TrySet(false);
    } else {
        dialog->onGone.Subscribe([answer](Popup&) { answer.TrySet(false); });
    }
    return answer.Task();
}

}  // namespace Game
