#include "game/park/building/SectionCompleteChest.h"

#include <algorithm>

#include "engine/ui/motion/Motion.h"
#include "game/park/Park.h"
#include "game/park/building/ParkNames.h"
#include "game/sound/Sfx.h"
#include "localization/Localizer.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"

namespace Game {

void SectionCompleteChest::WhenCreated() {
    Popup::WhenCreated();
    const std::string name = ParkNames::Section(Park::Instance().Section());
    title->SetText("section_completed", Vuderaz::Localization::Localizer::Localize(name).text);
    PlaySFX("sfx_mot_chest_start");
}

void SectionCompleteChest::OpenChest() {
    if (opened->IsActiveSelf()) return;
    PlaySFX("sfx_mot_chest_open");
    closed->SetActive(false);
    opened->SetActive(true);
    Deal();
}

// Like a hand of cards, however many there are.
void SectionCompleteChest::Deal() {
    const std::vector<Rules::CompletionAward>& gifts = Park::Instance().Section().completionAwards;
    const float room = 1020, widest = 255;
    const float step = std::min(widest, room / static_cast<float>(std::max<std::size_t>(1, gifts.size())));
    for (std::size_t i = 0; i < gifts.size(); ++i) {
        RewardCard& card = award.Make(awards.Get());
        card.SetupReward(Rules::GetRewardType(gifts[i].type), gifts[i].quantity);
        const float place = static_cast<float>(i) - static_cast<float>(gifts.size() - 1) / 2;
        const float size = step / widest;
        card.Object().SetLocalPosition({place * step, -28 * place * place * size, 0});
        card.Object().SetLocalEulerAngles({0, 0, -4.7f * place});
        card.Object().SetLocalScale({size, size, 1});
        Engine::Motion::Appear(card.Object(), 0.15f + 0.125f * static_cast<float>(i));
        cards.push_back(&card);
    }
}

}  // namespace Game
