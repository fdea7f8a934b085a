#include "game/attack/RevengeFriendsPopupElement.h"

#include "game/utils/NumberLocalizationExtensions.h"

namespace Game {

void RevengeFriendsPopupElement::Show(const Rival& rival) {
    using Rivoze::Global::Scripts::Utils::NumberLocalizationExtensions;
    profileImage->Show(rival.picture);
    profileName->SetText(rival.name);
    stars->SetText(NumberLocalizationExtensions::LocalizeIntegralNoDecimals(rival.stars));
}

}  // namespace Game
