#pragma once

#include <functional>

#include "engine/scene/Templates.h"
#include "engine/ui/Toggle.h"
#include "game/attack/RevengeFriendsPopupElement.h"
#include "game/attack/Rival.h"
#include "game/attack/RivalList.h"
#include "game/scenes/Popup.h"

namespace Game {

// Lets the player choose whom to attack instead: a stranger, one who has attacked them, or a friend.
class RevengeFriendsPopup : public Popup {
public:
    static auto Fields() {
        using Self = RevengeFriendsPopup;
        return Popup::Fields() + Engine::Members<&Self::randomPanel, &Self::cellPrefab, &Self::revengeTab,
                                                 &Self::revengePanel, &Self::friendsPanel>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&RevengeFriendsPopup::ShowChosenTab>();
    }

    void Populate(const OtherRivals& others);
    std::function<void(const Rival&)> onChosen;

    void ShowChosenTab();

private:
    void Show(RevengeFriendsPopupElement& row, const Rival& rival);
    void Fill(RivalList& list, const std::vector<Rival>& rivals);

    Engine::Handle<RevengeFriendsPopupElement> randomPanel;
    Engine::Template<RevengeFriendsPopupElement> cellPrefab;
    Engine::Handle<Engine::Toggle> revengeTab;
    Engine::Handle<RivalList> revengePanel, friendsPanel;
};

}  // namespace Game
