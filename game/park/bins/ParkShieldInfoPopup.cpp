#include "game/park/bins/ParkShieldInfoPopup.h"

#include "game/park/bins/ShieldReferee.h"
#include "game/state/GlobalManager.h"

namespace Game {

void ParkShieldInfoPopup::WhenCreated() {
    Popup::WhenCreated();
    const int held = GlobalManager::Instance().playerData.shields.Get();
    const int most = ShieldReferee::Instance().Most();
    for (int i = 0; i < static_cast<int>(shields.size()); ++i) {
        Engine::Image& shield = *shields[static_cast<std::size_t>(i)];
        shield.Object().SetActive(i < most);
        constexpr Engine::Color missing{0.5f, 0.4f, 0.3f, 0.3f};
        if (i >= held) shield.SetColor(missing);
    }
    protectionLevelDisplay->SetText(held < most ? std::to_string(held) + "x" : "MAX");
}

}  // namespace Game
