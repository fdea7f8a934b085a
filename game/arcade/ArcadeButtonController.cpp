#include "game/arcade/ArcadeButtonController.h"

#include "game/arcade/ArcadeManager.h"
#include "game/scenes/BaseScene.h"
#include "game/state/GlobalManager.h"

namespace Game {

namespace {

Stored<int>& Tokens() { return GlobalManager::Instance().playerData.arcadeCoins; }

}  // namespace

void ArcadeButtonController::WhenCreated() {
    ArcadeManager& arcade = ArcadeManager::Instance();
    const Engine::Handle<ArcadeButtonController> self(*this);
    Tokens().Subscribe(self, [this](int) { RefreshArcadeBin(); });
    arcade.arcadeOnboardingDone.Subscribe(self, [this](int) { RefreshArcadeBin(); });
    if (const auto endsAt = arcade.ActiveMinigameEndDate()) activeDateText->Setup(*endsAt);
    RefreshArcadeBin();
}

void ArcadeButtonController::RefreshArcadeBin() {
    Object().SetActive(ArcadeManager::Instance().IsArcadeOnboarded());
    tokens->SetText(std::to_string(Tokens().Get()));
    tokens->Object().Parent()->SetActive(Tokens().Get() > 0);
    outOfTokens->SetActive(Tokens().Get() == 0);
}

void ArcadeButtonController::Press() {
    if (Tokens().Get() < 1) return BaseScene::CurrentScene->OpenDialog("arcade/OutOfTokens");
    ArcadeManager::OpenArcade();
}

}  // namespace Game
