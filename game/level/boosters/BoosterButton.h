#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/match3/level/PieceKinds.h"
#include "localization/LocalizedText.h"

namespace Rivoze::Source::Match3 {

class GameScene;

// Chooses a booster for the next tap on the board, and sells some to who has none left.
class BoosterButton : public Engine::Component {
public:
    static auto Fields() {
        using Self = BoosterButton;
        return Engine::Members<&Self::boosterType, &Self::slot, &Self::icon, &Self::amountGroup,
                               &Self::amountText, &Self::moreGroup, &Self::lockedButton, &Self::opensText>();
    }
    static auto Operations() { return Engine::Members<&BoosterButton::OnButtonPressed>(); }

    BoosterType boosterType = BoosterType::Dart;

    void OnButtonPressed();
    // Locked ones show that there is something to come.
    void ToggleVisibility(bool enabled);
    bool IsAvailable() const { return isAvailable; }
    void ShowChosen(bool isChosen);
    // One was used.
    void Consume();

    void WhenCreated() override;

private:
    GameScene& Scene() const;
    void UpdateUI();

    Engine::Handle<Engine::Image> slot, icon;
    Engine::Handle<Engine::SceneObject> amountGroup, moreGroup, lockedButton;
    Engine::Handle<Engine::Label> amountText;
    Engine::Handle<Vuderaz::Localization::LocalizedText> opensText;  // the level that opens it
    bool isAvailable = true;
};

}  // namespace Rivoze::Source::Match3
