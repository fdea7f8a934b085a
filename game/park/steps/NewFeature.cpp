#include "game/park/steps/NewFeature.h"

#include "engine/ui/motion/AwardFlight.h"
#include "game/park/gains/GainTarget.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Game {

bool NewFeature::IsDue() const {
    return !GlobalManager::Instance().playerData.featureUnlockedName.Get().empty();
}

Engine::Routine NewFeature::Show() {
    const GlobalManager& game = GlobalManager::Instance();
    PlaySFX("sfx_mot_collect_awards");
    const std::string name = game.playerData.featureUnlockedName.Get();
    const auto landed = [](int) {
        PlaySFX("sfx_ui_menu_streak_gift");
        Receive();
    };
    Engine::AwardFlight::Launch(game.featureUnlockData.GetFeatureIcon(name), Object().Position(),
                                PlaceOf(name), 1, landed);
    while (IsDue()) co_await Engine::NextFrame();
}

Engine::SceneObject& NewFeature::PlaceOf(const std::string& feature) const {
    for (const auto& bin : bins) {
        if (bin->Feature() == feature) return bin->Object();
    }
    if (const GainTarget* button = GainTarget::For(feature)) return button->Object();
    if (const NavBarTab* tab = bar->TabOf(feature)) return tab->Object();
    return levelButton->Object();
}

void NewFeature::Receive() {
    PlayerData& player = GlobalManager::Instance().playerData;
    // The streak begins with its first gift.
    if (player.featureUnlockedName.Get() == FeatureNames::Streak) player.streak.Set(1);
    player.featureUnlockedName.Set("");
}

}  // namespace Game
