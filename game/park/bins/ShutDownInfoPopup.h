#pragma once

#include "engine/core/Journal.h"
#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"

namespace Game {

// Tells what attacks are, and how full the bin is that brings the next one.
class ShutDownInfoPopup : public Popup {
public:
    static auto Fields() { return Popup::Fields() + Engine::Members<&ShutDownInfoPopup::percentage>(); }

    bool CanOpen() const override {
        if (Bin().size.Get() > 0) return true;
        Engine::LogWarning("[Shut Down Info Popup] Max Attack Bin is 0. Cannot calculate percentage.");
        return false;
    }
    void WhenCreated() override {
        Popup::WhenCreated();
        percentage->SetText(std::to_string(Bin().PercentOf(Bin().level.Get())) + "%");
    }

private:
    static PlayerBin Bin() {
        return PlayerBin::Of(FeatureNames::Attack, GlobalManager::Instance().playerData);
    }

    Engine::Handle<Engine::Label> percentage;
};

}  // namespace Game
