#pragma once

#include "game/park/BusinessScene.h"

namespace Game {

// What was to be built is too dear. Levels bring more coins, and the next one is a press away.
class OutOfCoinsPopup : public Popup {
public:
    static auto Fields() { return Popup::Fields() + Engine::Members<&OutOfCoinsPopup::message>(); }
    static auto Operations() { return Popup::Operations() + Engine::Members<&OutOfCoinsPopup::PlayLevel>(); }

    void SetMissing(int coins) { message->SetTokens(coins); }
    void PlayLevel() {
        Close();
        Scene<Rivoze::Source::BusinessScene>().OnLevelButtonClicked();
    }

private:
    Engine::Handle<Vuderaz::Localization::LocalizedText> message;
};

}  // namespace Game
