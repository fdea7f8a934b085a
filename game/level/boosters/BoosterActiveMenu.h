#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Spotlight.h"
#include "engine/ui/UiRect.h"
#include "game/match3/level/PieceKinds.h"
#include "localization/LocalizedText.h"

namespace Rivoze::Source::Match3 {

class BoardGrid;

// Says what the chosen booster does, and dims all but its button and the board, which is to be tapped next.
// The tornado needs no target: it has a button of its own.
class BoosterActiveMenu : public Engine::Component {
public:
    static auto Fields() {
        using Self = BoosterActiveMenu;
        return Engine::Members<&Self::rootObj, &Self::darkness, &Self::imageIcon,
                               &Self::boosterClickedMenuTitle, &Self::boosterClickedMenuDesc,
                               &Self::shuffleBoosterButton>();
    }

    void Show(BoosterType type, Engine::SceneObject& button, const BoardGrid& grid);
    void Hide();

private:
    Engine::Handle<Engine::Animator> rootObj;
    Engine::Handle<Engine::Spotlight> darkness;
    Engine::Handle<Engine::Image> imageIcon;
    Engine::Handle<Vuderaz::Localization::LocalizedText> boosterClickedMenuTitle, boosterClickedMenuDesc;
    Engine::Handle<Engine::SceneObject> shuffleBoosterButton;
};

}  // namespace Rivoze::Source::Match3
