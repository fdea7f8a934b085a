#include "game/attack/RevengeFriendsPopup.h"

#include <algorithm>

namespace Game {

void RevengeFriendsPopup::Populate(const OtherRivals& others) {
    randomPanel->Object().SetActive(others.stranger.has_value());
    if (others.stranger) Show(*randomPanel, *others.stranger);
    for (const Rival& attacker : others.attackers)
        Show(cellPrefab.Make(&gridRootRevenge->Object()), attacker);
    const bool isPeaceful = others.attackers.empty();
    noContentPlaceholder->SetActive(isPeaceful);
    revengePanel->Object().SetActive(!isPeaceful);
    // Where there are more, half a row shows that the list goes on.
    constexpr float most = 920;
    revengePanel->SetHeight(std::min(gridRootRevenge->Size().y, most));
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
