#pragma once

#include "game/park/pages/ScrollerController.h"
#include "game/scenes/BaseScene.h"

namespace Game {

// All that home leads to, below the player's picture.
class MenuDropDown : public Popup {
public:
    static auto Operations() { return Popup::Operations() + Engine::Members<&MenuDropDown::ShowPage>(); }

    void ShowPage(const std::string& name) {
        Scene<BaseScene>().Object().GetInChildren<ScrollerController>()->Show(name);
        Close();
    }
};

}  // namespace Game
