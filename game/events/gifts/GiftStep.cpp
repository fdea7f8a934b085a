#include "game/events/gifts/GiftStep.h"

#include "game/events/WaitingPrizes.h"
#include "game/events/gifts/GiftPopup.h"
#include "game/scenes/BaseScene.h"
#include "rules/Goods.h"

namespace Game {

bool GiftStep::IsDue() const { return WaitingPrizes::Instance().Has(event); }

Engine::Routine GiftStep::Show() {
    // It is booked before anything is shown.
    const auto gift = WaitingPrizes::Instance().Collect(event);
    if (!gift) co_return;
    Report(gift->contents);
    const Engine::Handle<Popup> opened(BaseScene::CurrentScene->OpenPopup<GiftPopup>(
        dialog, [&](GiftPopup& popup) { popup.ShowPrizes(gift->contents); }));
    co_await Popup::UntilClosed(opened);
}

void AddGift(const std::vector<Gain>& gift, AnalyticsHandler::Parameters& parameters) {
    for (const Gain& gain : gift)
        parameters.Set(std::string(Rules::KindOf(gain.kind).reportKey), std::to_string(gain.amount));
}

}  // namespace Game
