#pragma once

#include "engine/draw/CameraShake.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/ui/motion/RollingNumber.h"
#include "game/events/arcade/ArcadeAnalytics.h"
#include "game/events/arcade/ArcadeWindow.h"
#include "game/events/arcade/CollisionController.h"
#include "game/events/arcade/UIPrizeItem.h"
#include "game/scenes/BaseScene.h"
#include "localization/LocalizedText.h"

namespace Game {

// The arcade's scene: what stands around the table. It shows what the player has and has won, and lets them
// drop tokens, shake the machine, speed it up and leave.
class ArcadeUIController : public BaseScene {
public:
    static auto Fields() {
        using Self = ArcadeUIController;
        return BaseScene::Fields() +
               Engine::Members<&Self::table, &Self::window, &Self::cameraShake, &Self::coinCounterText,
                               &Self::coinCounterHighlightText, &Self::exit, &Self::nextToken, &Self::hint,
                               &Self::prizeItems, &Self::remainingPrizes, &Self::speedtext, &Self::speedPips,
                               &Self::shakeFill, &Self::shakeReady, &Self::shakeTooltip, &Self::vfxScore,
                               &Self::vfxFail>();
    }
    static auto Operations() {
        using Self = ArcadeUIController;
        return BaseScene::Operations() +
               Engine::Members<&Self::PressedShakeButton, &Self::PressedSpeedUpButton, &Self::Exit>();
    }

    std::string Name() const override { return "Arcade Scene"; }
    void FirstFrame() override;
    void EveryFrame() override;

private:
    void PressedShakeButton();
    void PressedSpeedUpButton();
    // Shows what was won, and leads home.
    void Exit();
    void ShowExitScreen();
    void Leave();

    void TokenDropped(const CoinController& coin);
    void CoinWon(const CoinController& coin);
    void CoinLost(const CoinController& coin);
    void RefreshTokens();
    void RefreshPrizes();
    void RefreshShakeMeter();
    void ChangeSpeed();
    Engine::Routine ShowTooltip();

    Engine::Handle<CollisionController> table;
    Engine::Handle<ArcadeWindow> window;
    Engine::Handle<Engine::CameraShake> cameraShake;

    Engine::Handle<Engine::Label> coinCounterText, coinCounterHighlightText;  // "007", and "7" upon it
    Engine::Handle<Vuderaz::Localization::LocalizedText> exit;
    Engine::Handle<Engine::SceneObject> nextToken;  // hangs above the table
    Engine::Handle<Engine::Animator> hint;
    std::vector<Engine::Handle<UIPrizeItem>> prizeItems;
    Engine::Handle<Engine::Label> remainingPrizes;  // how many kinds have no room there
    Engine::Handle<Engine::Label> speedtext;
    std::vector<Engine::Handle<Engine::SceneObject>> speedPips;
    Engine::Handle<Engine::Image> shakeFill;
    Engine::Handle<Engine::SceneObject> shakeReady;
    Engine::Handle<Vuderaz::Localization::LocalizedText> shakeTooltip;
    Engine::Handle<Engine::ParticleSystem> vfxScore, vfxFail;

    ArcadeAnalytics analytics;
    float tapHereTimer = 0;  // seconds without a token
    bool isLeaving = false;
    Engine::RoutineHandle tooltip;
};

}  // namespace Game
