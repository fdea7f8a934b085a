#pragma once

#include "engine/animation/Animator.h"
#include "engine/core/Event.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Game {

// One of the cards on the table. It doesn't know what it hides: the raid tells it when it is turned.
class RaidPrizeButtonController : public Engine::Component {
public:
    static auto Fields() {
        using Self = RaidPrizeButtonController;
        return Engine::Members<&Self::buttonBackRoot, &Self::buttonBackIconImage, &Self::prizeImage,
                               &Self::glowImage, &Self::canvas>();
    }
    static auto Operations() {
        using Self = RaidPrizeButtonController;
        return Engine::Members<&Self::OnClick, &Self::ShowPrize, &Self::FinishReveal, &Self::ReInit,
                               &Self::PrepareInterfaceForGame>();
    }

    void Initialize(Engine::Name backIcon);
    // As before it was dealt: nobody has touched it, and it lies among the others.
    void ReInit();
    // Its back is up.
    void PrepareInterfaceForGame() { buttonBackRoot->SetActive(true); }
    void Deal() { Play("Dealt"); }
    void SetClickable(bool canClick) { Get<Engine::Button>()->SetInteractable(canClick); }
    void Reveal(Engine::Name prize);
    // Reminds the player that it can be turned.
    void AnimateBackFace() { Play("Idle"); }
    void ShowWin(Engine::Color glow);

    bool IsRevealed() const { return !prize.Empty(); }
    // Its picture; an empty name before it was turned.
    Engine::Name Prize() const { return prize; }
    bool IsTurning() const { return isTurning; }

    Engine::Event<RaidPrizeButtonController&> OnClicked;

private:
    void Play(const char* state) { Get<Engine::Animator>()->Play(state); }
    void OnClick() { OnClicked(*this); }
    // Called by the animation: the card is seen from its edge, and then lies still.
    void ShowPrize();
    void FinishReveal() { isTurning = false; }

    Engine::Handle<Engine::SceneObject> buttonBackRoot;
    Engine::Handle<Engine::Image> buttonBackIconImage, prizeImage, glowImage;
    Engine::Handle<Engine::Canvas> canvas;
    Engine::Name prize;
    bool isTurning = false;
    bool isAboveOthers = false;
};

}  // namespace Game
