#pragma once

#include <functional>

#include "engine/scene/Templates.h"
#include "game/attack/RevengeFriendsPopupElement.h"
#include "game/attack/Rival.h"
#include "game/scenes/Popup.h"

namespace Game {

// Lets the player choose whom to attack instead: a stranger, or one who has attacked them.
class RevengeFriendsPopup : public Popup {
public:
    static auto Fields() {
        using Self = RevengeFriendsPopup;
        return Popup::Fields() + Engine::Members<&Self::randomPanel, &Self::cellPrefab, &Self::revengePanel,
                                                 &Self::gridRootRevenge, &Self::noContentPlaceholder>();
    }

    void Populate(const OtherRivals& others);
    std::function<void(const Rival&)> onChosen;

private:
    void Show(RevengeFriendsPopupElement& row, const Rival& rival);

    Engine::Handle<RevengeFriendsPopupElement> randomPanel;
    Engine::Template<RevengeFriendsPopupElement> cellPrefab;
    Engine::Handle<Engine::UiRect> revengePanel, gridRootRevenge;
    // Tells who would stand there.
    Engine::Handle<Engine::SceneObject> noContentPlaceholder;
};

}  // namespace Game
