#include "game/store/PurchaseDialogs.h"

#include "engine/ui/AnimatedButton.h"
#include "game/level/LevelEntryScene.h"
#include "game/store/ProductCard.h"
#include "localization/LocalizedText.h"

namespace Game {
namespace {

using Vuderaz::Localization::LocalizedText;

BaseScene* Scene() { return BaseScene::CurrentScene.Get(); }

// The beginning of a text's keys.
const char* KeyOf(PurchaseResult result) {
    switch (result) {
        case PurchaseResult::Canceled: return "purchase_canceled";
        case PurchaseResult::Pending: return "purchase_pending";
        case PurchaseResult::SoldOut: return "purchase_sold_out";
        default: return "purchase_failed";
    }
}

void Say(const Popup& dialog, const char* where, const std::string& key) {
    dialog.Object().Find(where)->Get<LocalizedText>()->SetText(key);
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
    if (result == PurchaseResult::Done) {
        return Scene()->OpenPopup<Popup>("store/PurchaseDone", [&](const Popup& dialog) {
            dialog.Object().GetInChildren<ProductCard>(true)->Show(product);
        });
    }
    return Scene()->OpenPopup<Popup>("store/PurchaseFailed", [&](const Popup& dialog) {
        const std::string key = KeyOf(result);
        Say(dialog, "Panel/Ribbon/Title", key + "_title");
        Say(dialog, "Panel/Content/Text", key + "_message");
    });
}

Engine::Task<bool> PurchaseDialogs::AskToPay(std::string price) {
    const Engine::Completion<bool> answer;
    const auto setUp = [&](Popup& dialog) {
        const Engine::SceneObject& pay = *dialog.Object().Find("Panel/Content/Buttons/PayButton");
        pay.GetInChildren<LocalizedText>(true)->SetTokens(price);
        pay.Get<Engine::AnimatedButton>()->onClick.AddListener([answer] { answer.TrySet(true); });
        dialog.onGone.Subscribe([answer](Popup&) { answer.TrySet(false); });
    };
    if (!Scene() || !Scene()->OpenPopup<Popup>("store/TrialPayment", setUp)) answer.TrySet(false);
    return answer.Task();
}

}  // namespace Game
