#include "game/park/building/BuildingMenuItem.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "game/park/Park.h"
#include "game/park/building/Builder.h"
#include "game/park/building/ParkNames.h"
#include "game/state/GlobalManager.h"

namespace Game {

void BuildingMenuItem::SetBuildItem(std::shared_ptr<const SectionLook> section, int newItem) {
    look = std::move(section);
    item = newItem;
    name->SetText(ParkNames::Attraction(Park::Instance().Section(), item));
    UpdateItem();
}

void BuildingMenuItem::UpdateItem() {
    const Park& park = Park::Instance();
    const Rules::SectionItem& info = park.Section().sectionItems.at(static_cast<std::size_t>(item));
    const Rules::Building building = park.Buildings().at(static_cast<std::size_t>(item));
    const int stages = static_cast<int>(info.buildLevels.size());
    const int cost = park.CostOf(item);
    const bool isDamaged = !building.isHealthy, isComplete = cost == 0,
               isNew = building.level == 0 && !isDamaged;

    // What the coins would buy: the next stage, or the damage gone.
    const int shown = isDamaged ? building.level : std::min(building.level + 1, stages);
    attraction->Show(look, item, Plot::PictureOf(info, {std::max(1, shown), !isDamaged}),
                     isDamaged ? Attraction::State::Damaged : Attraction::State::Standing);
    stars->Show(building.Worth(), stages);
    stars->Object().SetActive(!isNew && !isDamaged);
    whenNew->SetActive(isNew);
    whenDamaged->SetActive(isDamaged);
    whenComplete->SetActive(isComplete);

    const bool canPay = GlobalManager::Instance().playerData.coins.Get() >= cost;
    const auto offer = [&](Engine::AnimatedButton& button, bool isOffered) {
        button.Object().SetActive(isOffered);
        if (isOffered) button.Object().GetInChildren<Engine::Label>()->SetText(Plot::PriceText(cost));
    };
    offer(*buildButton, !isComplete && canPay && !isDamaged);
    offer(*repairButton, !isComplete && canPay && isDamaged);
    offer(*dearButton, !isComplete && !canPay);
}

void BuildingMenuItem::Build() { Builder::Build(item); }

Engine::AnimatedButton* BuildingMenuItem::BuyButton() const {
    for (Engine::AnimatedButton* button : {buildButton.Get(), repairButton.Get()}) {
        if (button->Object().IsActive()) return button;
    }
    return nullptr;
}

}  // namespace Game
