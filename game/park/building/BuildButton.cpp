#include "game/park/building/BuildButton.h"

#include <algorithm>

#include "game/park/Park.h"
#include "game/scenes/BaseScene.h"
#include "game/state/GlobalManager.h"

namespace Game {

void BuildButton::WhenCreated() {
    const Engine::Handle<BuildButton> self(this);
    Park& park = Park::Instance();
    const auto count = [this](int) { CountOffers(); };
    GlobalManager::Instance().playerData.coins.Subscribe(self, count);
    for (Engine::Event<int>* change : {&park.built, &park.repaired, &park.damaged})
        change->Subscribe(self, count);
    for (Engine::Event<>* change : {&park.movedOn, &park.replaced})
        change->Subscribe(self, [this] { CountOffers(); });
    CountOffers();
}

void BuildButton::FirstFrame() {
    section->View().WhenTapped([this](int) { OpenMenu(); });
}

void BuildButton::OpenMenu() { BaseScene::CurrentScene->OpenPopup("park/BuildMenu"); }

void BuildButton::CountOffers() {
    const Park& park = Park::Instance();
    const int coins = GlobalManager::Instance().playerData.coins.Get();
    const auto& items = park.Section().sectionItems;
    const auto offers = std::ranges::count_if(items, [&](const Rules::SectionItem& item) {
        const int cost = park.CostOf(item.index);
        return cost > 0 && cost <= coins;
    });
    badge->SetActive(offers > 0);
    badge->GetInChildren<Engine::Label>(true)->SetText(std::to_string(offers));
    // After the last park nothing is left to build.
    Object().SetActive(!items.empty());
}

}  // namespace Game
