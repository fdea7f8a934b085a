#pragma once

#include "engine/scene/Templates.h"
#include "engine/ui/LayoutGroup.h"
#include "game/events/arcade/CollisionController.h"
#include "game/events/arcade/UIPrizeItem.h"
#include "game/scenes/Popup.h"

namespace Game {

// All that a visit to the arcade has won. It is the player's already, and flies to its meters at home.
class ArcadePrizesPopup : public Popup {
public:
    static auto Fields() {
        return Popup::Fields() +
               Engine::Members<&ArcadePrizesPopup::panel, &ArcadePrizesPopup::prizeItemsGrid,
                               &ArcadePrizesPopup::prizeItem>();
    }

    void Show(const CollisionController& table);

private:
    Engine::Handle<Engine::UiRect> panel;
    Engine::Handle<Engine::GridGroup> prizeItemsGrid;
    Engine::Template<UIPrizeItem> prizeItem;
};

}  // namespace Game
