#include "game/level/boosters/BoosterBar.h"

#include "game/level/GameScene.h"
#include "game/level/boosters/BoosterInfo.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

void BoosterBar::WhenCreated() {
    GameScene& scene = *Object().GetInParents<GameScene>();
    const Engine::Handle<BoosterBar> self(this);
    scene.onBoosterModeChanged.Subscribe(self, [this] { FollowBoosterMode(); });
    scene.onBoosterUsed.Subscribe(self, [this, &scene](BoosterType type) {
        if (!scene.AreBoostersFree()) GetBoosterButton(type)->Consume();
        boosterActiveMenu->Hide();
    });
}

void BoosterBar::SetData() {
    const auto& features = Game::GlobalManager::Instance().featureUnlockData;
    const GameScene& scene = *Object().GetInParents<GameScene>();
    const auto& allowed = scene.gameBoard->level->AvailableBoosters();
    for (const auto& button : buttons) {
        const BoosterType type = button->boosterType;
        const bool* isAllowed = allowed.Find(type);
        const bool isOpen = scene.isTrial || features.FeatureUnlocked(BoosterInfo::Of(type).feature);
        button->ToggleVisibility(isAllowed && *isAllowed && isOpen);
        button->ShowChosen(false);
    }
    boosterActiveMenu->Hide();
}

bool BoosterBar::IsThere() const { return animator->IsInState("FlyIn") || animator->IsInState("Idle"); }

void BoosterBar::FlyIn() {
    if (!IsThere()) animator->Play("FlyIn");
}

void BoosterBar::FlyOut() {
    if (IsThere()) animator->Play("FlyOut");
}

BoosterButton* BoosterBar::GetBoosterButton(BoosterType type) const {
    for (const auto& button : buttons) {
        if (button->boosterType == type) return button.Get();
    }
    return nullptr;
}

void BoosterBar::FollowBoosterMode() {
    const GameScene& scene = *Object().GetInParents<GameScene>();
    const auto chosen = scene.CurrentBooster();
    for (const auto& button : buttons) button->ShowChosen(button->boosterType == chosen);
    if (!chosen) return boosterActiveMenu->Hide();
    boosterActiveMenu->Show(*chosen, GetBoosterButton(*chosen)->Object(), scene.gameBoard->grid);
}

}  // namespace Rivoze::Source::Match3
