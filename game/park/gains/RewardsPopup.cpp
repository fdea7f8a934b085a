#include "game/park/gains/RewardsPopup.h"

#include <algorithm>

#include "engine/ui/motion/Motion.h"
#include "game/park/gains/Gains.h"
#include "game/scenes/BaseScene.h"
#include "game/sound/Sfx.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"

namespace Game {

namespace {

constexpr auto rattling = "sfx_mot_chest_idle_loop";

bool IsGiftBox(protos::ChestType type) {
    return type >= protos::CHEST_GIFT_BOX_1 && type <= protos::CHEST_GIFT_BOX_5;
}

float SizeOf(protos::ChestType type) {
    return type == protos::CHEST_SMALL ? 0.7f : type == protos::CHEST_MEDIUM ? 0.85f : 1.0f;
}

}  // namespace

RewardsPopup* RewardsPopup::ShowRewards(const std::vector<Gain>& gains, Engine::Name picture,
                                        const std::string& looks) {
    Prizes prizes(gains.size());
    for (std::size_t i = 0; i < gains.size(); ++i) {
        prizes[i].set_type(gains[i].kind);
        prizes[i].set_quantity(gains[i].amount);
    }
    return BaseScene::CurrentScene->OpenPopup<RewardsPopup>(looks, [&](RewardsPopup& dialog) {
        if (!picture.Empty()) dialog.openedPicture->SetSprite(picture);
        dialog.Start(dialog.LayOut(prizes));
    });
}

RewardsPopup* RewardsPopup::ShowChestReward(const protos::ChestData& chest) {
    return BaseScene::CurrentScene->OpenPopup<RewardsPopup>(
        "park/Rewards", [&](RewardsPopup& dialog) { dialog.Start(dialog.OpenChest(chest)); });
}

RewardsPopup* RewardsPopup::ShowPrize(const protos::PlayerAward& prize) {
    if (prize.has_chest_data()) return ShowChestReward(prize.chest_data());
    return ShowRewards({{prize.type(), static_cast<int>(prize.quantity())}});
}

void RewardsPopup::WhenCreated() {
    Popup::WhenCreated();
    onClose.AddListener([this] { LetFly(); });
}

void RewardsPopup::WhenDisabled() {
    // It may go before the present is open.
    StopAllOfSFX(rattling);
    Popup::WhenDisabled();
}

Engine::Routine RewardsPopup::OpenChest(protos::ChestData chest) {
    const Rules::ChestLook& look = Rules::LookOf(chest.type());
    const float size = SizeOf(chest.type());
    closed->SetSprite(look.closed);
    openedPicture->SetSprite(look.open);
    closed->Object().Parent()->SetLocalScale({size, size, 1});
    closed->Object().SetActive(true);
    opened->SetActive(false);
    panel->Object().SetActive(false);
    PlaySFX("sfx_mot_chest_start");
    co_await Engine::Seconds(1);
    // Who gets a present may wonder for a while.
    if (IsGiftBox(chest.type())) {
        PlaySFX(rattling);
        co_await Engine::Seconds(3);
        StopAllOfSFX(rattling);
    }
    PlaySFX("sfx_mot_chest_open");
    closed->Object().SetActive(false);
    opened->SetActive(true);
    panel->Object().SetActive(true);
    Engine::Motion::Appear(panel->Object());
    Engine::Routine content = LayOut({chest.content().begin(), chest.content().end()});
    co_await content;
}

Engine::Routine RewardsPopup::LayOut(Prizes prizes) {
    Fit(static_cast<int>(prizes.size()));
    co_await Engine::Seconds(0.4);
    for (const protos::PlayerAward& prize : prizes) {
        cards.push_back(&chestPrize.Make(&prizesGrid->Object()));
        cards.back()->SetupReward(prize);
        co_await Engine::Seconds(0.2);
    }
}

void RewardsPopup::Fit(int prizes) {
    constexpr int widest = 3, mostRows = 2;
    prizesGrid->columns = std::clamp(prizes, 1, widest);
    float rows = static_cast<float>(std::clamp((prizes + widest - 1) / widest, 1, mostRows));
    // One sees that there are more. The longest of these dialogs just fits on the shortest screens with it.
    if (prizes > widest * mostRows) rows += 0.2f;
    const float rowHeight = prizesGrid->cell.y + prizesGrid->spacing.y;
    panel->SetHeight(panel->Size().y - (static_cast<float>(mostRows) - rows) * rowHeight);
}

void RewardsPopup::LetFly() {
    for (const RewardCard* card : cards) {
        const Engine::Vec3 place = card->Object().Position();
        // What the player has claimed counts already, but is seen to fly all the same.
        if (!Gains::Collect(card->Kind(), place)) Gains::Show(card->Kind(), card->Amount(), place);
    }
}

}  // namespace Game
