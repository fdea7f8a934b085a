#include "game/ui/RoundButton.h"

namespace Game {

void RoundButton::SetButtonColor(ButtonColor color) {
    switch (color) {
        case ButtonColor::Green:
            buttonBgImage->SetSprite(greenButtonSprite);
            buttonText->SetColor({0.11f, 0.56f, 0, 1});
            return;
        case ButtonColor::Red:
            buttonBgImage->SetSprite(redButtonSprite);
            buttonText->SetColor({0.8f, 0.09f, 0.09f, 1});
            return;
    }
}

}  // namespace Game
