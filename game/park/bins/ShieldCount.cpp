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
    const ShieldReferee& referee = ShieldReferee::Instance();
    shown = std::max(0, GlobalManager::Instance().playerData.shields.Get() - referee.Unseen());
    const bool isMost = shown >= referee.Most();
    badge->SetActive(shown > 0);
    label->SetText(isMost ? "MAX" : std::to_string(shown));
}

}  // namespace Game
