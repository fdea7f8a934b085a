#include "game/attack/RevengeFriendsPopup.h"

#include <algorithm>

namespace Game {

void RevengeFriendsPopup::Populate(const OtherRivals& others) {
    randomPanel->Object().SetActive(others.stranger.has_value());
    if (others.stranger) Show(*randomPanel, *others.stranger);
    Fill(*revengePanel, others.attackers);
    Fill(*friendsPanel, others.friends);
}

void RevengeFriendsPopup::Fill(Engine::SceneObject& panel, const std::vector<Rival>& rivals) {
    panel.Find("Nobody")->SetActive(rivals.empty());
    Engine::SceneObject& list = *panel.Find("List");
    list.SetActive(!rivals.empty());
    Engine::SceneObject& rows = *list.Find("Content");
    for (const Rival& rival : rivals) Show(cellPrefab.Make(&rows), rival);
    Fit(list);
}

void RevengeFriendsPopup::Fit(Engine::SceneObject& list) {
    // Where there are more, half a row shows that the list goes on.
    constexpr float most = 920;
    Engine::UiRect::Of(list)->SetHeight(std::min(Engine::UiRect::Of(*list.Find("Content"))->Size().y, most));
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
    revengePanel->SetActive(revengeTab->IsOn());
    friendsPanel->SetActive(!revengeTab->IsOn());
    Fit(*(revengeTab->IsOn() ? revengePanel : friendsPanel)->Find("List"));
}

}  // namespace Game
