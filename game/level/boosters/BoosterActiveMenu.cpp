#include "game/level/boosters/BoosterActiveMenu.h"

#include "game/level/boosters/BoosterInfo.h"

namespace Rivoze::Source::Match3 {

void BoosterActiveMenu::Show(BoosterType type) {
    const BoosterInfo& info = BoosterInfo::Of(type);
    imageIcon->SetSprite(info.sprite);
    boosterClickedMenuTitle->SetText(info.nameKey);
    boosterClickedMenuDesc->SetText(info.descriptionKey);
    shuffleBoosterButton->SetActive(type == BoosterType::Tornado);
    rootObj->Object().SetActive(true);
    rootObj->Play("FlyIn");
}

void BoosterActiveMenu::Hide() {
    shuffleBoosterButton->SetActive(false);
    const bool isShown = rootObj->IsInState("FlyIn") || rootObj->IsInState("Shown");
    if (rootObj->Object().IsActiveSelf() && isShown) rootObj->Play("FlyOut");
}

}  // namespace Rivoze::Source::Match3
