/*
 * Declares the popup for a raid's outcome: three widgets are bound through the field list, and one
 * call fills them all.
 */
#pragma once

#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"
#include "game/server/RaidGameData.h"
#include "localization/LocalizedText.h"

namespace Game {

// What a raid has brought, and from whom.
class RaidResultController : public Popup {
public:
    static auto Fields() {
        using Self = RaidResultController;
        // Popup's own fields are joined in front, so that binding this class still binds what the
        // base needs.
        return Popup::Fields() +
               Engine::Members<&Self::prizeTitleText, &Self::prizeImage, &Self::prizeCurrencyText>();
    }

    void ShowResults(const RaidGameData& game, Engine::Name prize);

private:
    Engine::Handle<Vuderaz::Localization::LocalizedText> prizeTitleText;
    Engine::Handle<Engine::Image> prizeImage;
    Engine::Handle<Engine::Label> prizeCurrencyText;
};

}  // namespace Game
