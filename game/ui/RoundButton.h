#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextOutline.h"

namespace Game {

// A button of a dialog in one of two colours.
class RoundButton : public Engine::Component {
public:
    enum class ButtonColor { Green, Red };

    static auto Fields() {
        return Engine::Members<&RoundButton::button, &RoundButton::buttonBgImage, &RoundButton::buttonText,
                               &RoundButton::greenButtonSprite, &RoundButton::redButtonSprite>();
    }

    void SetButtonColor(ButtonColor color);
    Engine::Button& Button() const { return *button; }
    Engine::TextOutline& Text() const { return *buttonText; }

private:
    Engine::Handle<Engine::Button> button;
    Engine::Handle<Engine::Image> buttonBgImage;
    Engine::Handle<Engine::TextOutline> buttonText;
    Engine::Name greenButtonSprite, redButtonSprite;
};

}  // namespace Game
