#include "game/events/popcorn/PopcornPrize.h"

#include <algorithm>

#include "game/events/PrizeBalloon.h"
#include "game/ui/NumberText.h"
#include "localization/Localizer.h"

namespace Game {

void PopcornPrize::Setup(const WaitingPrizes::Milestone& milestone, bool isGrandPrize) {
    wanted = milestone.total;
    amount->SetText(NumberText(wanted));
    const auto& awards = milestone.prize.awards();
    card->Object().SetActive(!awards.empty());
    single->SetActive(awards.size() == 1);
    if (awards.size() != 1) return ShowSeveral(ContentsOf(milestone.prize));
    const protos::PlayerAward& award = awards[0];
    RewardCard& prize = *Get<RewardCard>();
    prize.SetupReward(award);
    if (isGrandPrize)
        prize.SetText(Vuderaz::Localization::Localizer::Localize("meter_fill_event_grand_prize"));
    chest = award.chest_data();
}

void PopcornPrize::ShowSeveral(const std::vector<Gain>& prizes) {
    for (const Gain& gain : prizes) oneOfSeveral.Make(several.Get()).SetupReward(gain.kind, gain.amount);
    // There is room for three.
    const float scale = std::min(1.0f, 3.0f / static_cast<float>(prizes.size()));
    several->SetLocalScale({scale, scale, 1});
}

void PopcornPrize::Show(int total, bool isNext) {
    const bool isReached = total >= wanted;
    tick->SetActive(isReached);
    light->SetActive(isNext);
    card->SetSprite(isReached ? "ui/list-row-done" : "ui/card");
    badge->SetSprite(isReached ? "ui/badge-green" : "ui/badge-blue");
}

void PopcornPrize::ShowContents() {
    if (chest.content_size() > 0) PrizeBalloon::Show(chest, card->Object());
}

}  // namespace Game
