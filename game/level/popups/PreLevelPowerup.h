#pragma once

#include "engine/ui/AnimatedButton.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/match3/level/PieceKinds.h"
#include "game/state/PreLevelPowerUpPlayerData.h"

namespace Rivoze::Source::Match3 {

// Takes a special piece along into the next level, or leaves it at home. Who has none can buy some.
class PreLevelPowerup : public Engine::Component {
public:
    static auto Fields() {
        using Self = PreLevelPowerup;
        return Engine::Members<&Self::type, &Self::image, &Self::icon, &Self::button, &Self::valueText,
                               &Self::lockImage, &Self::valueCircle, &Self::checkCircle, &Self::plusCircle,
                               &Self::timedContainer, &Self::timedDurationText>();
    }
    static auto Operations() { return Engine::Members<&PreLevelPowerup::Toggle>(); }

    PowerupType type = PowerupType::TNT;
    Game::PreLevelPowerUpType GetPreLevelPowerUpType() const;

    void Toggle();
    void Lock() { SetLocked(true); }
    void Unlock() { SetLocked(false); }

    void WhenCreated() override;
    void WhenEnabled() override;
    void EveryFrame() override;

private:
    void SetLocked(bool locked);
    // Back to not taken along.
    void Disable();
    // What is free for now always comes along.
    void ShowOwned();
    void UpdateUI();
    void UpdateTimedPowerUpTime();

    Engine::Handle<Engine::Image> image;
    Engine::Handle<Engine::SceneObject> icon;
    Engine::Handle<AnimatedButton> button;
    Engine::Handle<Engine::Label> valueText, timedDurationText;
    Engine::Handle<Engine::SceneObject> lockImage, valueCircle, checkCircle, plusCircle, timedContainer;
    bool isLocked = false;
};

}  // namespace Rivoze::Source::Match3
