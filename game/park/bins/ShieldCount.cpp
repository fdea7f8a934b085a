#include "game/park/bins/ShieldCount.h"

#include <algorithm>

#include "game/park/bins/ShieldReferee.h"
#include "game/state/GlobalManager.h"

namespace Game {

void ShieldCount::WhenCreated() {
    Refresh();
    GlobalManager::Instance().playerData.shields.Subscribe(Engine::Handle<ShieldCount>(this),
                                                           [this](int now) {
                                                               if (now < shown) Refresh();
                                                           });
}

void ShieldCount::Refresh() {
    const GlobalManager& game = GlobalManager::Instance();
    shown = std::max(0, game.playerData.shields.Get() - ShieldReferee::Instance().Unseen());
    const bool isMost = shown >= game.rules.shields.GetMaxShields(game.playerData.matchLevel.Get());
    badge->SetActive(shown > 0);
    label->SetText(isMost ? "MAX" : std::to_string(shown));
}

}  // namespace Game
