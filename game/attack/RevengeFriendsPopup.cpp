#include "game/attack/RevengeFriendsPopup.h"

namespace Game {

void RevengeFriendsPopup::Populate(const OtherRivals& others) {
    randomPanel->Object().SetActive(others.stranger.has_value());
    if (others.stranger) Show(*randomPanel, *others.stranger);
    Fill(*revengePanel, others.attackers);
    Fill(*friendsPanel, others.friends);
}

void RevengeFriendsPopup::Fill(RivalList& list, const std::vector<Rival>& rivals) {
    for (const Rival& rival : rivals) Show(cellPrefab.Make(&list.Rows()), rival);
    list.Fit();
}

void RevengeFriendsPopup::Show(RevengeFriendsPopupElement& row, const Rival& rival) {
    row.Show(rival);
    row.onPressed = [this, rival] {
        if (IsClosing()) return;
        Close();
        onChosen(rival);
    };
}

void RevengeFriendsPopup::ShowChosenTab() {
    revengePanel->Object().SetActive(revengeTab->IsOn());
    friendsPanel->Object().SetActive(!revengeTab->IsOn());
    (revengeTab->IsOn() ? revengePanel : friendsPanel)->Fit();
}

}  // namespace Game
