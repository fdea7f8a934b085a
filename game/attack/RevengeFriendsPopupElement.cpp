#include "game/attack/RevengeFriendsPopupElement.h"

#include "game/ui/NumberText.h"

namespace Game {

void RevengeFriendsPopupElement::Show(const Rival& rival) {
    profileImage->Show(rival.picture);
    profileName->SetText(rival.name);
    stars->SetText(NumberText(rival.stars));
}

}  // namespace Game
