#include "game/park/bins/ShieldSlot.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "engine/ui/motion/Motion.h"
#include "game/scenes/BaseScene.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"
#include "game/ui/NumberText.h"
#include "rules/WeightedChance.h"

namespace Game {

namespace {
constexpr auto spinning = "sfx_mot_shield_max_spin_loop";
}

ShieldSlot* ShieldSlot::Open(int coins) {
    return BaseScene::CurrentScene->OpenPopup<ShieldSlot>(
        "park/ShieldReel", [coins](ShieldSlot& dialog) { dialog.Start(dialog.Spin(coins)); });
}

Engine::Routine ShieldSlot::Spin(int coins) {
    const GlobalManager& game = GlobalManager::Instance();
    const auto held = static_cast<std::size_t>(game.playerData.shields.Get());
    for (std::size_t i = 0; i < shields.size(); ++i) shields[i]->SetActive(i < held);
    prize->SetActive(false);
    collectButton->SetActive(false);
    std::vector<int> prizes;
    for (const auto& possible : Rules::WeightedChance::Load("ShieldsToCoins").chanceList)
        prizes.push_back(possible.value);
    // Whatever is paid stands on the wheel, even if the server knows other prizes.
    if (std::ranges::find(prizes, coins) == prizes.end()) prizes.push_back(coins);
    reel->SetPrizes(std::move(prizes));

    PlaySFX("sfx_mot_shield_max");
    co_await Engine::Seconds(0.5);
    PlaySFX("sfx_mot_shield_max_spin_start");
    PlaySFX(spinning);
    co_await reel->SpinToPrize(coins);
    StopAllOfSFX(spinning);
    co_await Engine::Seconds(0.15);
    PlaySFX("sfx_mot_shield_max_spin_end");
    amount->SetText(NumberText(coins));
    prize->SetActive(true);
    Engine::Motion::Appear(*prize);
    collectButton->SetActive(true);
    Engine::Motion::Appear(*collectButton, 0.2f);
}

void ShieldSlot::WhenDisabled() {
    // It may go while the wheel still turns.
    StopAllOfSFX(spinning);
    Popup::WhenDisabled();
}

}  // namespace Game
