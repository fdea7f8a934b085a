#include "game/attack/RevengeFriendsPopup.h"

namespace Game {

void RevengeFriendsPopup::Populate(const OtherRivals& others) {
    randomPanel->Object().SetActive(others.stranger.has_value());
    if (others.stranger) Show(*randomPanel, *others.stranger);
    for (const Rival& attacker : others.attackers) Show(cellPrefab.Make(gridRootRevenge.Get()), attacker);
    const bool isPeaceful = others.attackers.empty();
    noContentPlaceholder->SetActive(isPeaceful);
    gridRootRevenge->Parent()->SetActive(!isPeaceful);
    if (isPeaceful) panel->SetHeight(heightWithoutRevenge);
}

void RevengeFriendsPopup::Show(RevengeFriendsPopupElement& row, const Rival& rival) {
    row.Show(rival);
    row.onPressed = [this, rival] {
        if (IsClosing()) return;
        Close();
        onChosen(rival);
    };
}

}  // namespace Game
