#pragma once

#include "game/park/BusinessScene.h"
#include "game/state/FeatureNames.h"
#include "game/state/PlayerBin.h"

namespace Game {

// The arcade's machine takes tokens, and levels bring them. The next one is a press away.
class OutOfTokensPopupController : public Popup {
public:
    static auto Fields() { return Popup::Fields() + Engine::Members<&OutOfTokensPopupController::ring>(); }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&OutOfTokensPopupController::PlayPressed>();
    }

    void WhenCreated() override {
        Popup::WhenCreated();
        const PlayerBin bin = PlayerBin::Of(FeatureNames::Arcade, GlobalManager::Instance().playerData);
        ring->SetAmount(bin.ShareOf(bin.Pieces()));
    }

    void PlayPressed() {
        Close();
        Scene<Rivoze::Source::BusinessScene>().OnLevelButtonClicked();
    }

private:
    Engine::Handle<Engine::Image> ring;  // of the bin that brings them: so full is it
};

}  // namespace Game
